/*
 * Shows the administrator's list of blog posts by giving `BlogRecords` what is particular to
 * posts: columns, filters, sortings, bulk actions and the form. `useBlogList` holds the rows and
 * the filter values, starting from the address of the page. Its result drives the table and the
 * filter fields, and its inner list also goes to the button that generates posts, so both work on
 * the same rows. The constants stand outside the component and keep their identity between
 * renders.
 */
import { Eye, Star, TrendingUp } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { formatDateTime, formatNumber } from '@/admin/kit/formats'
import { Badge, Options } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { AdminBlogPostForm } from './AdminBlogPostForm'
import { BlogRecords, useBlogList } from './BlogRecords'
import { GenerateButton } from './GenerateButton'
import { NameCell } from './NameCell'
import {
  bulkDeleteAdminBlogPosts,
  bulkUpdateAdminBlogPostStatus,
  deleteAdminBlogPost,
  fetchActiveBlogCategories,
  fetchAdminBlogPostStatistics,
  fetchAdminBlogPosts,
} from './service'
import { StatisticsButton } from './StatisticsButton'
import { type BlogPost, type BlogPostStatistics, blogPostStatuses } from './types'

/**
 * `Posts` is a separate component so that its hooks, and with them the requests, run only once
 * `AdminOnly` renders its children.
 */
const AdminBlogPostListPage = () => (
  <AdminOnly>
    <Posts />
  </AdminOnly>
)
export default AdminBlogPostListPage

const noun = 'bài viết'

/**
 * Serves as both the starting and the reset values, and its keys are the names that `filter`
 * accepts. Sorting and page size are left out, so a reset does not mention them.
 */
const noFilters = { status: '', category_id: '', featured: '' }

/**
 * `BlogRecords` splits each value at the hyphen, so 'created_at-desc' gives 'created_at' and
 * 'desc'. A field name must therefore contain no hyphen. The first entry matches the order that
 * `Posts` starts with.
 */
const sortings = [
  { value: 'created_at-desc', label: 'Mới nhất' },
  { value: 'created_at-asc', label: 'Cũ nhất' },
  { value: 'title-asc', label: 'Tiêu đề A-Z' },
  { value: 'title-desc', label: 'Tiêu đề Z-A' },
  { value: 'popular-desc', label: 'Phổ biến nhất' },
]

/**
 * Each `rowChange` is used twice: `change` sends it to the server, and after success it is applied
 * to the listed rows.
 */
const bulk = {
  statusButtons: [
    { label: 'Xuất bản', rowChange: { status: 'published' } },
    { label: 'Chuyển về nháp', rowChange: { status: 'draft' } },
    { label: 'Lưu trữ', rowChange: { status: 'archived' } },
  ],
  // The `!` holds because the three buttons above each set `status`. A button for another field
  // would need its own request here.
  change: (ids: number[], { status }: Partial<BlogPost>) =>
    bulkUpdateAdminBlogPostStatus(ids, status!),
  remove: bulkDeleteAdminBlogPosts,
}

const columns: Column<BlogPost>[] = [
  {
    header: 'Bài viết',
    // Only a picture given as an object is shown; a plain string gives null. The `?.` is needed
    // because `typeof null` is 'object' as well.
    cell: ({ featured_image, title, is_featured, excerpt }) => (
      <NameCell
        picture={typeof featured_image === 'object' ? featured_image?.url : null}
        name={
          <>
            {title}
            {is_featured && (
              <Star
                role="img"
                aria-label="Nổi bật"
                className="ml-1 inline size-4 fill-current text-yellow-600"
              />
            )}
          </>
        }
        text={excerpt}
      />
    ),
  },
  { header: 'Danh mục', cell: ({ category }) => category?.name ?? 'N/A' },
  {
    header: 'Trạng thái',
    cell({ status }) {
      // A status that is not in the list gets the badge of the first entry instead of breaking the
      // table. The `!` relies on `blogPostStatuses` having at least one entry.
      const { tone, label } =
        blogPostStatuses.find(({ value }) => value === status) ?? blogPostStatuses[0]!
      return <Badge tone={tone}>{label}</Badge>
    },
  },
  { header: 'Tác giả', cell: ({ author }) => author?.name ?? 'N/A' },
  {
    header: 'Thống kê',
    // A missing reading time shows as "0m".
    cell: ({ views_count, reading_time }) => (
      <span className="inline-flex items-center gap-1.5">
        <Eye role="img" aria-label="Lượt xem" className="size-4" /> {formatNumber(views_count)}
        <TrendingUp role="img" aria-label="Thời gian đọc" className="ml-1 size-4" />{' '}
        {reading_time ?? 0}m
      </span>
    ),
  },
  { header: 'Ngày tạo', cell: ({ created_at }) => formatDateTime(created_at) },
]

/**
 * Pairs each label with its figure in display order. A figure may be null or undefined and is
 * passed on as such.
 */
const getFigures = (stats: BlogPostStatistics): [string, number | null | undefined][] => [
  ['Tổng bài viết', stats.total_posts],
  ['Đã xuất bản', stats.published_posts],
  ['Bản nháp', stats.draft_posts],
  ['Lưu trữ', stats.archived_posts],
  ['Nổi bật', stats.featured_posts],
  ['Tổng lượt xem', stats.total_views],
]

function Posts() {
  const [address] = useSearchParams()
  // Only `status` and `featured` are read from the address. They come after the spread and so
  // replace its empty values: "?status=draft" starts with status 'draft' and featured ''.
  const posts = useBlogList(
    noun,
    {
      ...noFilters,
      status: address.get('status') ?? '',
      featured: address.get('featured') ?? '',
      search: '',
      order_by: 'created_at',
      order_direction: 'desc',
      per_page: '15',
    },
    fetchAdminBlogPosts,
  )
  const { filters, onChange } = posts.filterFormProps
  // While the categories load, or if that fails, the filter offers just the option for all
  // categories.
  const categories = useLoaded(null, fetchActiveBlogCategories).data?.data ?? []
  const filter = (name: keyof typeof noFilters) => ({
    value: filters[name],
    // `onChange` takes the complete set of filters, so the others are copied along; passing the
    // changed one alone would lose them.
    onChange: (value: string) => onChange({ ...filters, [name]: value }),
  })
  // The form gets an undefined `post` when a new one is added. `close` and `onSaved` come from the
  // edit dialog, which thus decides what follows a cancel or a save.
  return (
    <BlogRecords
      noun={noun}
      list={posts}
      getName={({ title }) => title}
      columns={columns}
      buttonsBefore={
        <StatisticsButton
          title="Thống kê bài viết"
          load={fetchAdminBlogPostStatistics}
          getFigures={getFigures}
        />
      }
      buttonsAfter={<GenerateButton list={posts.list} />}
      filters={
        <>
          <SelectField label="Trạng thái" {...filter('status')}>
            <option value="">Tất cả trạng thái</option>
            <Options of={blogPostStatuses} />
          </SelectField>
          <SelectField label="Danh mục" {...filter('category_id')}>
            <option value="">Tất cả danh mục</option>
            {categories.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
          </SelectField>
          <SelectField label="Nổi bật" {...filter('featured')}>
            <option value="">Tất cả</option>
            <option value="1">Nổi bật</option>
            <option value="0">Không nổi bật</option>
          </SelectField>
        </>
      }
      resetFilters={noFilters}
      searchPlaceholder="Tìm kiếm theo tiêu đề, nội dung..."
      sortings={sortings}
      bulk={bulk}
      remove={deleteAdminBlogPost}
      renderForm={(post, close, onSaved) => (
        <AdminBlogPostForm post={post} onCancel={close} onSaved={onSaved} />
      )}
    />
  )
}
