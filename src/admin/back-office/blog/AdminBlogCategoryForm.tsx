import { findPictureProblem } from '@/admin/kit/checks'
import { FormButtons } from '@/admin/kit/parts'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { PictureField, SeoFields, makeBlogSlug, getSeoFields, useBlogForm } from './forms'
import { createAdminBlogCategory, updateAdminBlogCategory } from './service'
import type { BlogCategory } from './types'

interface AdminBlogCategoryFormProps {
  category: BlogCategory | undefined
  onSaved: (saved: BlogCategory) => void
  onCancel: () => void
}

export function AdminBlogCategoryForm({ category, onSaved, onCancel }: AdminBlogCategoryFormProps) {
  const form = useBlogForm({
    noun: 'danh mục',
    record: category,
    initial: () => ({
      name: category?.name ?? '',
      slug: category?.slug ?? '',
      description: category?.description ?? '',
      image: undefined as File | undefined,
      ...getSeoFields(category),
      is_active: category?.is_active ?? true,
      sort_order: String(category?.sort_order ?? 0),
    }),
    validate: ({ name, slug, sort_order }) => ({
      name: !name.trim() && 'Tên danh mục là bắt buộc',
      slug: !slug.trim() && 'Slug là bắt buộc',
      sort_order: Number(sort_order) < 0 && 'Thứ tự sắp xếp phải >= 0',
    }),
    create: createAdminBlogCategory,
    update: updateAdminBlogCategory,
    onSaved,
  })
  return (
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tên danh mục *"
        placeholder="Nhập tên danh mục"
        {...form.field('name')}
        onChange={(name) => {
          form.set('name', name)
          if (!category) form.set('slug', makeBlogSlug(name))
        }}
      />
      <TextField label="Slug *" placeholder="url-friendly-slug" {...form.field('slug')} />
      <TextArea
        label="Mô tả"
        rows={4}
        placeholder="Mô tả về danh mục"
        {...form.field('description')}
      />
      <PictureField
        label="Hình ảnh"
        stored={category?.image?.url}
        value={form.values.image}
        onChange={(file) => {
          const problem = file && findPictureProblem(file)
          if (problem) toast.error(problem)
          else form.set('image', file)
        }}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <TextField
        label="Thứ tự sắp xếp"
        type="number"
        min={0}
        step={1}
        {...form.field('sort_order')}
      />
      <SeoFields field={form.field} />
      <FormButtons
        form={form}
        save={category ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
