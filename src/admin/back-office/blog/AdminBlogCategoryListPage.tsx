import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { formatDateTime, formatNumber } from '@/admin/kit/formats'
import { ActiveBadge } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { AdminBlogCategoryForm } from './AdminBlogCategoryForm'
import { BlogRecords, useBlogList } from './BlogRecords'
import { OrderEditor, useCategoryOrder } from './categoryOrder'
import { NameCell } from './NameCell'
import {
  bulkDeleteAdminBlogCategories,
  bulkUpdateAdminBlogCategoryStatus,
  deleteAdminBlogCategory,
  fetchAdminBlogCategories,
  fetchAdminBlogCategoryStatistics,
} from './service'
import { StatisticsButton } from './StatisticsButton'
import type { BlogCategory, BlogCategoryStatistics } from './types'

const AdminBlogCategoryListPage = () => (
  <AdminOnly>
    <Categories />
  </AdminOnly>
)
export default AdminBlogCategoryListPage

const noun = 'danh mục'

const noFilters = {
  active: '',
  search: '',
  order_by: 'sort_order',
  order_direction: 'asc',
  per_page: '15',
}

const sortings = [
  { value: 'sort_order-asc', label: 'Thứ tự sắp xếp' },
  { value: 'name-asc', label: 'Tên A-Z' },
  { value: 'name-desc', label: 'Tên Z-A' },
  { value: 'posts_count-desc', label: 'Nhiều bài viết nhất' },
  { value: 'created_at-desc', label: 'Mới nhất' },
  { value: 'created_at-asc', label: 'Cũ nhất' },
]

function Categories() {
  const categories = useBlogList(noun, noFilters, fetchAdminBlogCategories)
  const { list, loadPage, filterFormProps } = categories
  const orderInputs = useCategoryOrder(list)

  const columns: Column<BlogCategory>[] = [
    {
      header: 'Danh mục',
      cell: ({ image, name, description, slug }) => (
        <NameCell picture={image?.url} name={name} text={description}>
          <p className="text-xs text-slate-600">/{slug}</p>
        </NameCell>
      ),
    },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) => <ActiveBadge isActive={is_active} on="Hoạt động" off="Đã tắt" />,
    },
    {
      header: 'Số bài viết',
      cell: ({ posts_count, active_posts_count }) =>
        formatNumber(posts_count) +
        (active_posts_count == null ? '' : ` (${formatNumber(active_posts_count)} đã xuất bản)`),
    },
    {
      header: 'Thứ tự',
      cell: (category) => <OrderEditor category={category} orderInputs={orderInputs} />,
    },
    { header: 'Ngày tạo', cell: ({ created_at }) => formatDateTime(created_at) },
  ]
  return (
    <BlogRecords
      noun={noun}
      list={categories}
      getName={({ name }) => name}
      columns={columns}
      buttonsBefore={
        <StatisticsButton
          title="Thống kê danh mục"
          load={fetchAdminBlogCategoryStatistics}
          getFigures={getFigures}
        />
      }
      filters={
        <SelectField
          label="Trạng thái"
          value={filterFormProps.filters.active}
          onChange={(active) => filterFormProps.onChange({ ...filterFormProps.filters, active })}
        >
          <option value="">Tất cả trạng thái</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Đã tắt</option>
        </SelectField>
      }
      resetFilters={{ active: '' }}
      searchPlaceholder="Tìm kiếm theo tên danh mục..."
      sortings={sortings}
      pageSizeField={
        <SelectField
          label="Số lượng/trang"
          value={filterFormProps.filters.per_page}
          onChange={(per_page) => loadPage(1, { per_page })}
        >
          {['15', '25', '50', '100'].map((size) => (
            <option key={size}>{size}</option>
          ))}
        </SelectField>
      }
      bulk={{
        statusButtons: [
          { label: 'Kích hoạt', rowChange: { is_active: true } },
          { label: 'Vô hiệu hóa', rowChange: { is_active: false } },
        ],
        change: (ids, { is_active }) => bulkUpdateAdminBlogCategoryStatus(ids, is_active!),
        remove: bulkDeleteAdminBlogCategories,
      }}
      remove={deleteAdminBlogCategory}
      renderForm={(category, close, onSaved) => (
        <AdminBlogCategoryForm category={category} onCancel={close} onSaved={onSaved} />
      )}
    />
  )
}

const getFigures = ({
  most_popular_category: popular,
  ...stats
}: BlogCategoryStatistics): [string, React.ReactNode][] => [
  ['Tổng danh mục', stats.total_categories],
  ['Đang hoạt động', stats.active_categories],
  ['Đã tắt', stats.inactive_categories],
  ['Có bài viết', stats.categories_with_posts],
  ['Trống', stats.empty_categories],
  ...(popular
    ? [
        [
          'Phổ biến nhất',
          <>
            {popular.name}
            <span className="block text-sm font-normal">
              {formatNumber(popular.active_posts_count)} bài viết
            </span>
          </>,
        ] as [string, React.ReactNode],
      ]
    : []),
]
