import { FormButtons } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { type CoursePartRecords, createCoursePart, updateCoursePart } from './service'

interface CoursePartFormProps<Kind extends 'unit' | 'topic'> {
  kind: Kind
  record: CoursePartRecords[Kind] | undefined
  /** Field name and id of the parent, sent with a new record. */
  parent: [field: string, id: number]
  onSaved: (saved: CoursePartRecords[Kind]) => void
  onCancel: () => void
}

/** Creates or edits a unit or a topic. */
export function CoursePartForm<Kind extends 'unit' | 'topic'>({
  kind,
  record,
  parent,
  onSaved,
  onCancel,
}: CoursePartFormProps<Kind>) {
  const nameLabel = kind === 'unit' ? 'Tên Unit' : 'Tên Topic'
  const form = useRecordForm({
    initial: () => ({
      name: record?.name ?? '',
      description: record?.description ?? '',
      thumbnail: undefined as File | null | undefined,
      order: String(record?.order ?? 0),
      is_active: record?.is_active ?? true,
      translations: readTranslationsOrEmpty(record?.translations),
    }),
    validate: ({ name, order }) => ({
      name: !name.trim() && `${nameLabel} là bắt buộc`,
      order: Number(order) < 0 && 'Thứ tự phải là số dương',
    }),
    save({ translations, ...values }) {
      const body = toFormData([
        ...Object.entries(values),
        ['translations', stringifyTranslations(translations)],
        ...(record ? [] : [parent]),
      ])
      return record ? updateCoursePart(kind, record.id, body) : createCoursePart(kind, body)
    },
    onSaved: ({ data }) => onSaved(data),
    onRefused(failure) {
      console.error(`Error saving ${kind}:`, failure)
      window.alert(`Có lỗi xảy ra khi lưu ${kind}`)
    },
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField
        label={nameLabel}
        hasRequiredMark
        placeholder={`Nhập tên ${kind}...`}
        {...form.field('name')}
      />
      <TextArea
        label="Mô tả"
        placeholder={`Nhập mô tả ${kind}...`}
        {...form.field('description')}
      />
      <FileField
        label="Ảnh thumbnail"
        kind="image"
        choose="Chọn ảnh"
        remove="Bỏ ảnh đã chọn"
        value={form.values.thumbnail}
        onChange={(file) => form.set('thumbnail', file ?? undefined)}
      />
      <TextField label="Thứ tự" type="number" min="0" {...form.field('order')} />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[
          { name: 'name', label: nameLabel, required: true },
          { name: 'description', label: 'Mô tả', type: 'textarea' },
        ]}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons onCancel={onCancel} save={record ? 'Cập nhật' : 'Tạo mới'} form={form} />
    </Form>
  )
}
