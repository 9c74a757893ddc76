import { FormButtons } from '@/admin/kit/parts'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { createAdminTask, fetchAdminTask, updateAdminTask } from './service'
import type { Task } from './types'

interface FormProps {
  onSuccess: (task: Task) => void
  /** A toast shows this text after a failed save. */
  errorText: string
  onCancel: () => void
  submitButtonText?: string
}

interface TaskFormProps extends FormProps {
  id?: number | null
}

export const TaskForm = ({ id, ...formProps }: TaskFormProps) =>
  id == null ? (
    <Fields {...formProps} />
  ) : (
    <StoredRecord id={id} load={fetchAdminTask} errorText="Không thể tải nhiệm vụ">
      {(task) => <Fields task={task} {...formProps} />}
    </StoredRecord>
  )

function Fields({
  task,
  onSuccess,
  errorText,
  onCancel,
  submitButtonText = 'Gửi',
}: FormProps & { task?: Task }) {
  const form = useRecordForm({
    initial: () => ({
      name: task?.name ?? '',
      description: task?.description ?? '',
      is_active: task?.is_active ?? true,
      thumbnail: undefined as File | null | undefined,
      translations: readTranslationsOrEmpty(task?.translations),
    }),
    save({ name, description, is_active, thumbnail, translations }) {
      const body = toFormData([
        ['lesson_id', task?.lesson_id ?? ''],
        ['name', name],
        ['description', description],
        ['order', task?.order ?? 0],
        ['is_active', is_active],
        ['thumbnail', thumbnail],
        ['translations', stringifyTranslations(translations)],
      ])
      return task ? updateAdminTask(task.id, body) : createAdminTask(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => toast.error(errorText),
    failureTitle: errorText,
  })

  return (
    // The fields for translated names are marked as required, but translations can be added later.
    // `noValidate` lets the user save the form without them.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <TextField label="Tên" hasRequiredMark placeholder="Tên nhiệm vụ" {...form.field('name')} />
      <TextArea
        label="Mô tả"
        rows={2}
        placeholder="Mô tả nhiệm vụ"
        {...form.field('description')}
      />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[
          { name: 'name', label: 'Tên nhiệm vụ', required: true },
          { name: 'description', label: 'Mô tả', type: 'textarea' },
        ]}
      />
      <FileField
        label="Hình thu nhỏ"
        kind="image"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        alt="Xem trước hình thu nhỏ"
        stored={task?.thumbnail && storageUrl(task.thumbnail)}
        value={form.values.thumbnail}
        onChange={(thumbnail) => form.set('thumbnail', thumbnail)}
      />
      <CheckboxField label="Hoạt động" {...form.checkbox('is_active')} />
      <FormButtons
        onCancel={onCancel}
        save={submitButtonText}
        form={form}
        disabled={!form.values.name}
      />
    </Form>
  )
}
