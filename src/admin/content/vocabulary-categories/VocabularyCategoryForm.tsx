import { FileField } from '@/ui/FileField'
import { FormButtons } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import {
  createAdminVocabularyCategory,
  updateAdminVocabularyCategory,
} from '@/admin/records/category/service'
import type { VocabularyCategory } from '@/admin/records/category/types'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

interface VocabularyCategoryFormProps {
  category: VocabularyCategory | undefined
  onClose: () => void
  onSuccess: (category?: VocabularyCategory) => void
}

export function VocabularyCategoryForm({
  category,
  onClose,
  onSuccess,
}: VocabularyCategoryFormProps) {
  const form = useRecordForm({
    initial: () => ({
      name: category?.name ?? '',
      description: category?.description ?? '',
      image: undefined as File | undefined,
      order: String(category?.order ?? 0),
      is_active: category?.is_active ?? true,
      translations: readTranslationsOrEmpty(category?.translations),
    }),
    save({ name, description, order, is_active, image, translations }) {
      const body = toFormData([
        ['name', name],
        ['description', description],
        ['order', Math.trunc(Number(order)) || 0],
        ['is_active', is_active ? '1' : '0'],
        ['image', image],
        ['translations', stringifyTranslations(translations)],
      ])
      return category
        ? updateAdminVocabularyCategory(category.id, body)
        : createAdminVocabularyCategory(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => 'Có lỗi xảy ra khi lưu danh mục',
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tên danh mục" hasRequiredMark required {...form.field('name')} />
      <TextArea label="Mô tả" {...form.field('description')} />
      <FileField
        label="Hình ảnh"
        kind="image"
        choose="Chọn ảnh"
        change="Đổi ảnh"
        remove="× Bỏ chọn"
        stored={category?.image && storageUrl(category.image)}
        value={form.values.image}
        onChange={(image) => form.set('image', image ?? undefined)}
      />
      <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[
          { name: 'name', label: 'Tên danh mục', required: true },
          { name: 'description', label: 'Mô tả', type: 'textarea' },
        ]}
      />
      <FormButtons
        form={form}
        save={category ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang lưu..."
        onCancel={onClose}
      />
    </Form>
  )
}
