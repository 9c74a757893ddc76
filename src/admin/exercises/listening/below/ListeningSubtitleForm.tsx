import { createSavingToasts } from '@/admin/exercises/forms'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import {
  SubtitleFields,
  parseSubtitleNumbers,
  getSubtitleValues,
  validateTimes,
} from '../lineFields'
import { createAdminListeningSubtitle, updateAdminListeningSubtitle } from '../service'

interface ListeningSubtitleFormProps {
  exerciseId: string
  subtitle: ListeningSubtitle | undefined
  goBack: () => void
}

/** The form for a subtitle on its own page. It has no fields for alternative translations. */
export function ListeningSubtitleForm({
  exerciseId,
  subtitle,
  goBack,
}: ListeningSubtitleFormProps) {
  const form = useRecordForm({
    initial: () => ({ ...getSubtitleValues(subtitle), text_vi: subtitle?.text_vi ?? '' }),
    validate: (values) => ({
      text_en: !values.text_en && 'Văn bản tiếng Anh là bắt buộc',
      text_vi: !values.text_vi && 'Văn bản tiếng Việt là bắt buộc',
      ...validateTimes(values),
    }),
    save(values) {
      const body = {
        listening_exercise_id: subtitle?.listening_exercise_id ?? exerciseId,
        ...values,
        ...parseSubtitleNumbers(values),
      }
      return subtitle
        ? updateAdminListeningSubtitle(subtitle.id, body)
        : createAdminListeningSubtitle(body)
    },
    ...createSavingToasts('Phụ đề', subtitle ? 'cập nhật' : 'tạo', goBack),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextArea label="Văn bản tiếng Anh" hasRequiredMark rows={1} {...form.field('text_en')} />
      <TextArea label="Văn bản tiếng Việt" hasRequiredMark rows={1} {...form.field('text_vi')} />
      <TextField label="IPA" {...form.field('ipa')} />
      <div className="grid gap-4 md:grid-cols-2">
        <SubtitleFields field={form.field} storedSubtitle={subtitle} />
      </div>
      <FormButtons
        onCancel={goBack}
        cancel="Cancel"
        save={subtitle ? 'Update Subtitle' : 'Create Subtitle'}
        form={form}
      />
    </Form>
  )
}
