import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LevelSelect } from '@/admin/records/level/LevelSelect'
import { toFormData } from '@/api/forms'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { createAdminWriting, updateAdminWriting } from './service'
import { WRITING_EXERCISE_TYPES, type WritingExercise } from './types'

interface WritingExerciseFormProps {
  exercise: WritingExercise | undefined
  onSuccess: (exercise: WritingExercise) => void
  /** A toast shows this text after a failed save. */
  errorText: string
  onCancel: () => void
}

export function WritingExerciseForm({
  exercise,
  onSuccess,
  errorText,
  onCancel,
}: WritingExerciseFormProps) {
  const form = useRecordForm({
    initial: () => ({
      title: exercise?.title ?? '',
      level_id: String(exercise?.level_id ?? ''),
      description: exercise?.description ?? '',
      type: exercise?.type || WRITING_EXERCISE_TYPES[0]!.value,
      order: exercise ? String(exercise.order || '') : '0',
      is_active: Boolean(exercise?.is_active ?? true),
    }),
    validate: ({ title }) => ({ title: !title && 'Tiêu đề là bắt buộc' }),
    save({ title, description, order, level_id, type, is_active }) {
      const body = toFormData([
        ['title', title],
        ['description', description],
        ['order', order || 0],
        // The API expects this text for an exercise without a level.
        ['level_id', level_id || 'null'],
        ['type', type],
        ['is_active', is_active ? '1' : '0'],
      ])
      return exercise ? updateAdminWriting(exercise.id, body) : createAdminWriting(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => toast.error(errorText),
    failureTitle: errorText,
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tiêu Đề" hasRequiredMark {...form.field('title')} />
      <LevelSelect
        label="Cấp Độ"
        value={form.values.level_id}
        onChange={(id) => form.set('level_id', id)}
      />
      <TextArea label="Mô Tả" {...form.field('description')} />
      <SelectField label="Loại bài viết" {...form.field('type')}>
        <Options of={WRITING_EXERCISE_TYPES} />
      </SelectField>
      <TextField label="Số thứ tự" type="number" min={0} {...form.field('order')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons form={form} save={exercise ? 'Sửa' : 'Tạo'} onCancel={onCancel} />
    </Form>
  )
}
