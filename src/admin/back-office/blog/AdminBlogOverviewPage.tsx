import { Eye, FileText, FolderOpen, type LucideIcon, Send } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { Tile } from '@/admin/kit/figures'
import { Badge, PageTitle } from '@/admin/kit/parts'
import { buttonClass } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { formatDate, formatNumber } from '@/admin/kit/formats'
import { fetchAdminBlogCategoryStatistics, fetchAdminBlogPostStatistics } from './service'
import { type BlogPost, blogPostStatuses } from './types'

const { blogPosts, blogCategories } = adminAddresses

const AdminBlogOverviewPage = () => (
  <AdminOnly>
    <Overview />
  </AdminOnly>
)
export default AdminBlogOverviewPage

const loadFigures = async () => {
  const [posts, categories] = await Promise.all([
    fetchAdminBlogPostStatistics(),
    fetchAdminBlogCategoryStatistics(),
  ])
  return { posts, categories }
}

function Overview() {
  const { data, loading } = useLoaded(null, loadFigures, () =>
    toast.error('Không thể tải thống kê'),
  )
  const { posts = {}, categories = {} } = data ?? {}
  const { most_viewed_post: mostViewed, recent_posts: recent } = posts
  const popular = categories.most_popular_category

  const tiles: [label: string, value: number | null | undefined, icon: LucideIcon][] = [
    ['Tổng bài viết', posts.total_posts, FileText],
    ['Đã xuất bản', posts.published_posts, Send],
    ['Tổng danh mục', categories.total_categories, FolderOpen],
    ['Tổng lượt xem', posts.total_views, Eye],
  ]
  const figures = (
    <>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        {tiles.map(([label, value, Icon]) => (
          <Tile
            key={label}
            icon={<Icon aria-hidden className="size-7 shrink-0 text-brand-strong" />}
            label={label}
            value={value}
          />
        ))}
      </div>
      <div className="grid gap-5 lg:grid-cols-2">
        <Block title="Thống kê bài viết" listAddress={blogPosts}>
          <FigureList
            rows={[
              ['Bản nháp', posts.draft_posts],
              ['Đã xuất bản', posts.published_posts],
              ['Lưu trữ', posts.archived_posts],
              ['Nổi bật', posts.featured_posts],
              ['Bài viết tháng này', posts.posts_this_month],
            ]}
          />
          {mostViewed && (
            <TopRecord heading="Bài viết được xem nhiều nhất" name={mostViewed.title}>
              {formatNumber(mostViewed.views_count)} lượt xem
            </TopRecord>
          )}
        </Block>
        <Block title="Thống kê danh mục" listAddress={blogCategories}>
          <FigureList
            rows={[
              ['Đang hoạt động', categories.active_categories],
              ['Đã tắt', categories.inactive_categories],
              ['Có bài viết', categories.categories_with_posts],
              ['Trống', categories.empty_categories],
            ]}
          />
          {popular && (
            <TopRecord heading="Danh mục phổ biến nhất" name={popular.name}>
              {formatNumber(popular.active_posts_count)} bài viết
            </TopRecord>
          )}
        </Block>
      </div>
      {Boolean(recent?.length) && (
        <Block title="Bài viết gần đây" listAddress={blogPosts}>
          <DataTable label="Bài viết gần đây" columns={columns} rows={recent!} />
        </Block>
      )}
    </>
  )
  return (
    <div className="space-y-5">
      <PageTitle title="Quản lý Blog" text="Tổng quan về bài viết và danh mục blog">
        <div className="flex flex-wrap gap-2">
          <Link to={blogCategories} className={buttonClass('secondary')}>
            Quản lý danh mục
          </Link>
          <Link to={blogPosts} className={buttonClass()}>
            Quản lý bài viết
          </Link>
        </div>
      </PageTitle>
      {loading ? <Loading /> : figures}
      <Block title="Thao tác nhanh">
        <div className="flex flex-wrap gap-2">
          {quickLinks.map(([label, address]) => (
            <Link key={label} to={address} className={buttonClass('secondary')}>
              {label}
            </Link>
          ))}
        </div>
      </Block>
    </div>
  )
}

const quickLinks = [
  ['Tạo bài viết mới', blogPosts],
  ['Tạo danh mục mới', blogCategories],
  ['Xem bản nháp', `${blogPosts}?status=draft`],
  ['Bài viết nổi bật', `${blogPosts}?featured=1`],
] as const

const columns: Column<BlogPost>[] = [
  { header: 'Tiêu đề', cell: ({ title }) => <p className="max-w-md truncate">{title}</p> },
  { header: 'Danh mục', cell: ({ category }) => category?.name ?? 'N/A' },
  {
    header: 'Trạng thái',
    cell({ status }) {
      const { tone, label } =
        blogPostStatuses.find(({ value }) => value === status) ?? blogPostStatuses.at(-1)!
      return <Badge tone={tone}>{label}</Badge>
    },
  },
  { header: 'Ngày tạo', cell: ({ created_at }) => formatDate(created_at, 'datefullyear') || 'N/A' },
]

interface BlockProps {
  title: string
  /** Address of the page that lists all records of this section. */
  listAddress?: string
  children: ReactNode
}

const Block = ({ title, listAddress, children }: BlockProps) => (
  <section className="rounded-xl border border-line p-4">
    <div className="mb-3 flex items-center justify-between gap-3">
      <h2 className="text-lg font-semibold">{title}</h2>
      {listAddress && (
        <Link to={listAddress} aria-label={`Xem tất cả: ${title}`} className="py-1 text-link">
          Xem tất cả
        </Link>
      )}
    </div>
    {children}
  </section>
)

const FigureList = ({ rows }: { rows: [label: string, figure: number | null | undefined][] }) => (
  <dl className="space-y-2">
    {rows.map(([label, figure]) => (
      <div key={label} className="flex justify-between gap-3">
        <dt className="text-slate-600">{label}</dt>
        <dd className="font-semibold">{formatNumber(figure)}</dd>
      </div>
    ))}
  </dl>
)

interface WinnerProps {
  heading: string
  name: string
  children: ReactNode
}

const TopRecord = ({ heading, name, children }: WinnerProps) => (
  <div className="mt-4 border-t border-line pt-3">
    <h3 className="text-sm text-slate-600">{heading}</h3>
    <p className="font-semibold break-words">{name}</p>
    <p className="text-sm">{children}</p>
  </div>
)
