/*
 * Renders the form that adds or edits one blog post. Whether `post` is given decides the mode: it
 * sets the starting values, the label of the save button and whether the slug follows the title.
 * The entered values live in the state that `useBlogForm` returns, and the fields read and write
 * it by name. That hook also gets the checks and both the create and the update call, so this
 * component sends no save request itself. The categories load separately, so a failure there
 * leaves the typed values alone.
 */
import { DateField } from '@/admin/kit/DateField'
import { FormButtons, Options } from '@/admin/kit/parts'
import { storageUrl } from '@/api/media'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { PictureField, SeoFields, makeBlogSlug, getSeoFields, useBlogForm } from './forms'
import { HtmlField } from './HtmlField'
import { createAdminBlogPost, fetchActiveBlogCategories, updateAdminBlogPost } from './service'
import { type BlogPost, blogPostStatuses } from './types'

interface AdminBlogPostFormProps {
  /**
   * Undefined when a new post is being written.
   */
  post: BlogPost | undefined
  onSaved: (saved: BlogPost) => void
  onCancel: () => void
}

/**
 * A path given as a string needs `storageUrl` to become an address, while an object already
 * carries its `url`. Null and undefined both end as undefined, because `typeof null` is 'object'
 * and `?.` then stops.
 */
const getPictureUrl = (picture: BlogPost['featured_image']) =>
  typeof picture === 'string' ? storageUrl(picture) : picture?.url

export function AdminBlogPostForm({ post, onSaved, onCancel }: AdminBlogPostFormProps) {
  // The whole result is kept, not just its data, because `IfLoadFailed` below needs it to report
  // the failure and offer another try.
  const loadedCategories = useLoaded(null, fetchActiveBlogCategories)
  const activeCategories = loadedCategories.data?.data ?? []
  // Keep the post's own category in the list, even if the category is no longer active.
  const ownCategory = post?.category
  // The select needs an option for the stored `category_id`, or it could not show the current
  // choice. With active ids 2 and 3, an own category 1 gives 1, 2, 3, while an own category 2 adds
  // nothing and so creates no duplicate key.
  const categories =
    ownCategory && !activeCategories.some(({ id }) => id === ownCategory.id)
      ? [ownCategory, ...activeCategories]
      : activeCategories

  const form = useBlogForm({
    noun: 'bài viết',
    record: post,
    // `featured_image` holds only a newly picked file; the stored picture is shown through
    // `stored` instead. `category_id` is text because option values are text, and '' selects the
    // placeholder option. The date field takes just the day, so the part of `published_at` from
    // the "T" on is cut off.
    initial: () => ({
      title: post?.title ?? '',
      slug: post?.slug ?? '',
      excerpt: post?.excerpt ?? '',
      content: post?.content ?? '',
      featured_image: undefined as File | undefined,
      ...getSeoFields(post),
      status: post?.status ?? 'draft',
      is_featured: Boolean(post?.is_featured),
      category_id: String(ownCategory?.id ?? ''),
      published_at: post?.published_at?.split('T')[0] ?? '',
    }),
    // Each entry is false when the value passes, otherwise the message to show. Tags are stripped
    // from the content first, so '<p><br></p>' counts as empty, and a picture without text does
    // too.
    validate: ({ title, slug, content, category_id }) => ({
      title: !title.trim() && 'Tiêu đề là bắt buộc',
      slug: !slug.trim() && 'Slug là bắt buộc',
      content: !content.replace(/<[^>]*>/g, '').trim() && 'Nội dung là bắt buộc',
      category_id: !category_id && 'Danh mục là bắt buộc',
    }),
    create: createAdminBlogPost,
    update: updateAdminBlogPost,
    onSaved,
  })
  return (
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <div className="grid gap-4 md:grid-cols-2">
        <TextField
          label="Tiêu đề *"
          placeholder="Nhập tiêu đề bài viết"
          {...form.field('title')}
          onChange={(title) => {
            // This handler stands after the spread of `form.field('title')` and replaces the
            // `onChange` from there, so it must store the title itself.
            form.set('title', title)
            // A stored post keeps its slug when its title changes. For a new post, each change of
            // the title overwrites the slug, even one typed by hand.
            if (!post) form.set('slug', makeBlogSlug(title))
          }}
        />
        <TextField label="Slug *" placeholder="url-friendly-slug" {...form.field('slug')} />
        <div className="space-y-2">
          <SelectField label="Danh mục *" {...form.field('category_id')}>
            <option value="">Chọn danh mục</option>
            {categories.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
          </SelectField>
          <IfLoadFailed of={loadedCategories}>Không thể tải danh sách danh mục.</IfLoadFailed>
        </div>
        <SelectField label="Trạng thái" {...form.field('status')}>
          <Options of={blogPostStatuses} />
        </SelectField>
        <CheckboxField label="Bài viết nổi bật" {...form.checkbox('is_featured')} />
        {form.values.status === 'published' && (
          <DateField label="Ngày xuất bản" {...form.field('published_at')} />
        )}
      </div>
      <PictureField
        label="Ảnh đại diện"
        stored={getPictureUrl(post?.featured_image)}
        value={form.values.featured_image}
        onChange={(file) => form.set('featured_image', file)}
      />
      <TextArea
        label="Tóm tắt"
        rows={4}
        placeholder="Tóm tắt ngắn gọn về bài viết"
        {...form.field('excerpt')}
      />
      <HtmlField
        label="Nội dung *"
        placeholder="Nhập nội dung bài viết..."
        value={form.values.content}
        errors={form.errorsOf('content')}
        onChange={(content) => form.set('content', content)}
      />
      <SeoFields field={form.field} />
      <FormButtons
        form={form}
        save={post ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
