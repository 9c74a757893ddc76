import { generateContent } from '@/admin/kit/generation'
import { FormButtons, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_CODES } from '@/admin/records/level/options'
import { serverError } from '@/api/request'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

interface AiCourseGenerationFormProps {
  onClose: () => void
  onSuccess: () => void
}

export function AiCourseGenerationForm({ onClose, onSuccess }: AiCourseGenerationFormProps) {
  const form = useRecordForm({
    initial: {
      aiProvider: 'chatgpt' as AiProvider,
      level: 'A1',
      unitCount: '1',
      topicCount: '1',
      lessonCount: '1',
    },
    save: ({ aiProvider, level, unitCount, topicCount, lessonCount }) =>
      generateContent('courses', aiProvider, {
        level,
        unit_count: Number(unitCount),
        topic_count: Number(topicCount),
        lesson_count: Number(lessonCount),
      }),
    onSaved: () => onSuccess(),
    onRefused: (failure) => serverError(failure) ?? 'Có lỗi xảy ra khi tạo khóa học bằng AI',
  })
  const countFieldProps = { type: 'number', min: 1, max: 10, required: true }
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <AiProviderSelect
        value={form.values.aiProvider}
        onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
        helpText="Chọn AI engine để tạo khóa học"
      />
      <SelectField label="Cấp độ" required {...form.field('level')}>
        <Options of={LEVEL_CODES} />
      </SelectField>
      <TextField label="Số lượng Unit (1-10)" {...countFieldProps} {...form.field('unitCount')} />
      <TextField
        label="Số lượng Topic mỗi Unit (1-10)"
        {...countFieldProps}
        {...form.field('topicCount')}
      />
      <TextField
        label="Số lượng Lesson mỗi Topic (1-10)"
        {...countFieldProps}
        {...form.field('lessonCount')}
      />
      <FormButtons onCancel={onClose} save="Tạo khóa học" saving="Đang tạo..." form={form} />
    </Form>
  )
}
