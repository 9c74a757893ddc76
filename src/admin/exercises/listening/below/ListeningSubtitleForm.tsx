import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { orderOf, orderText, refusalToast, timeRules } from '../forms'
import { createAdminListeningSubtitle, updateAdminListeningSubtitle } from '../service'
import { TimeFields } from '../TimeFields'

interface ListeningSubtitleFormProps {
  exerciseId: string
  /** None for a new line. */
  line?: ListeningSubtitle
  /** Returns to the exercise. */
  back: () => void
}

/** A line in both languages, without its renderings. */
export function ListeningSubtitleForm({ exerciseId, line, back }: ListeningSubtitleFormProps) {
  const form = useRecordForm({
    initial: () => ({
      text_en: line?.text_en ?? '',
      text_vi: line?.text_vi ?? '',
      ipa: line?.ipa ?? '',
      start_time: String(line?.start_time ?? ''),
      end_time: String(line?.end_time ?? ''),
      order: orderText(line?.order),
      speaker: line?.speaker ?? '',
    }),
    validate: (values) => ({
      text_en: !values.text_en && 'Văn bản tiếng Anh là bắt buộc',
      text_vi: !values.text_vi && 'Văn bản tiếng Việt là bắt buộc',
      ...timeRules(values),
    }),
    save(values) {
      const body = {
        listening_exercise_id: line?.listening_exercise_id ?? exerciseId,
        ...values,
        start_time: Number(values.start_time),
        end_time: Number(values.end_time),
        order: orderOf(values.order),
      }
      return line ? updateAdminListeningSubtitle(line.id, body) : createAdminListeningSubtitle(body)
    },
    onSaved() {
      toast.success(`Phụ đề đã được ${line ? 'cập nhật' : 'tạo'} thành công`)
      back()
    },
    onRefused: refusalToast(`Không thể ${line ? 'cập nhật' : 'tạo'} phụ đề`),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextArea label="Văn bản tiếng Anh" star rows={1} {...form.field('text_en')} />
      <TextArea label="Văn bản tiếng Việt" star rows={1} {...form.field('text_vi')} />
      <TextField label="IPA" {...form.field('ipa')} />
      <div className="grid gap-4 md:grid-cols-2">
        <TimeFields field={form.field} stored={line} />
        <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
        <TextField label="Người nói" {...form.field('speaker')} />
      </div>
      <FormButtons
        onCancel={back}
        cancel="Cancel"
        save={line ? 'Update Subtitle' : 'Create Subtitle'}
        busy={form.busy}
      />
    </Form>
  )
}
