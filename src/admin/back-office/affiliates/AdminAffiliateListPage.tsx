/*
 * Lists affiliate links for admins in a filtered, paged table, and opens dialogs for adding,
 * editing, deleting and statistics. One hook holds the rows and the filter form together, while
 * the category and provider choices load separately. Each dialog has an opening, which a button
 * sets with the record concerned. The edit and delete dialogs get a version of the list whose
 * reload goes back to page 1.
 */
import { ChartColumn, Eye, Pencil, Plus, SquareArrowOutUpRight, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { toArray } from '@/api/responses'
import { adminAddressOf } from '@/admin/addresses'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { RecordDialog } from '@/admin/kit/overlays'
import { formatNumber } from '@/admin/kit/formats'
import { ActiveBadge, Badge, PageTitle, ShownRows } from '@/admin/kit/parts'
import { FilterForm, useListWithFilterForm } from '@/admin/kit/filterForm'
import { Button, IconButton } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { PageBar, getOuterAndNearbyPages } from '@/ui/PageBar'
import { SafeLink } from '@/ui/SafeLink'
import { shorten } from '@/ui/shorten'
import { toast } from '@/ui/toast'
import { AdminAffiliateStatisticsPanel } from './AdminAffiliateStatisticsPanel'
import { AffiliateDialog, DeleteAffiliateDialog } from './dialogs'
import { OptionalPicture } from './OptionalPicture'
import {
  fetchAdminAffiliateCategories,
  fetchAdminAffiliateProviders,
  fetchAdminAffiliates,
} from './service'
import { type AffiliateLink, isExpired } from './types'

/**
 * The hooks that load data sit in the inner component, so they run only if AdminOnly renders its
 * children.
 */
const AdminAffiliateListPage = () => (
  <AdminOnly>
    <Affiliates />
  </AdminOnly>
)
export default AdminAffiliateListPage

/**
 * Values are strings because they fill select fields. An empty one means no restriction, which is
 * different from "0", the choice for links that are turned off. The page size travels with the
 * filters although no field shows it.
 */
const noFilters = { active: '', category: '', provider: '', per_page: '15' }
const iconLinkClass =
  'inline-flex size-10 items-center justify-center rounded-full hover:bg-slate-100'

function Affiliates() {
  // The page bar below uses the same "loadPage" as the dialogs' reload, so page changes and
  // reloads work on one list.
  const { list, loadPage, filterFormProps } = useListWithFilterForm(
    noFilters,
    fetchAdminAffiliates,
    () => toast.error(loadErrorText),
  )
  // These two don't depend on the rows or on the chosen filters, so a new filter leaves the
  // choices as they are.
  const categories = useLoaded(null, fetchAdminAffiliateCategories)
  const providers = useLoaded(null, fetchAdminAffiliateProviders)
  // An undefined record opens the dialog for a new link, whereas deleting always needs an existing
  // one, as the two types show.
  const [editing, edit] = useOpening<AffiliateLink | undefined>()
  const [deleting, askToDelete] = useOpening<AffiliateLink>()
  // There is no record to pass for the statistics, so null just opens the dialog.
  const [statisticsOpening, showStatistics] = useOpening<null>()
  // Overrides the reload for the dialogs only; the table keeps the original list. After a change
  // the rows start again from page 1, so a page that a deletion has emptied isn't requested again.
  const editableList = { ...list, reload: () => loadPage(1) }

  const columns: Column<AffiliateLink>[] = [
    {
      header: 'Affiliate Link',
      // Only a missing position reads "N/A"; 0 is a valid position and is shown.
      cell: ({ image_url, title, description, position }) => (
        <div className="flex max-w-xs items-center gap-3">
          <OptionalPicture address={image_url} className="size-12" />
          <div className="min-w-0 break-words">
            <p className="font-semibold">{title}</p>
            <p className="text-slate-600">{shorten(description, 50)}</p>
            <p className="text-xs text-slate-600">Vị trí: {position ?? 'N/A'}</p>
          </div>
        </div>
      ),
    },
    {
      header: 'Danh mục',
      // An empty category counts as missing here, unlike a position of 0.
      cell: ({ category }) => (category ? <Badge tone="blue">{category}</Badge> : 'N/A'),
    },
    {
      header: 'Nhà cung cấp',
      cell: ({ provider }) => (provider ? <Badge tone="purple">{provider}</Badge> : 'N/A'),
    },
    {
      header: 'Lượt click',
      // The conversion to a boolean is needed because React would print a rate of 0 as a stray "0"
      // under the count.
      cell: ({ click_count, click_rate }) => (
        <>
          {formatNumber(click_count)}
          {Boolean(click_rate) && <span className="block text-slate-600">Rate: {click_rate}%</span>}
        </>
      ),
    },
    {
      header: 'Trạng thái',
      // The two badges are independent: a link can be turned on and expired at once. Links without
      // an expiry date get only the first.
      cell: (link) => (
        <span className="flex flex-wrap gap-1">
          <ActiveBadge isActive={link.is_active} on="Hoạt động" off="Tắt" />
          {link.expired_at && (
            <Badge tone={isExpired(link) ? 'red' : 'yellow'}>
              {isExpired(link) ? 'Hết hạn' : 'Còn hạn'}
            </Badge>
          )}
        </span>
      ),
    },
    {
      header: 'Thao tác',
      align: 'right',
      // The icons are hidden from screen readers, so each link needs its aria-label as a name. The
      // title gives the same words on hover.
      cell: (link) => (
        <div className="flex">
          <SafeLink href={link.url} aria-label="Mở link" title="Mở link" className={iconLinkClass}>
            <SquareArrowOutUpRight aria-hidden className="size-5" />
          </SafeLink>
          <Link
            to={adminAddressOf('affiliate', { id: link.id })}
            aria-label="Xem chi tiết"
            title="Xem chi tiết"
            className={iconLinkClass}
          >
            <Eye aria-hidden className="size-5" />
          </Link>
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(link)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(link)} />
        </div>
      ),
    },
  ]
  // An option without a value attribute submits its text, so the text shown is also the filter
  // value. It serves as the React key too, so the names must be distinct. Until the names arrive,
  // the select still offers its "all" choice.
  const renderOptions = (values: string[] | null | undefined) =>
    toArray(values).map((text) => <option key={text}>{text}</option>)

  // The statistics panel is passed as a function, so it is created, and starts its request, only
  // when the dialog calls that function.
  return (
    <>
      <PageTitle title="Quản lý Affiliate Marketing">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => showStatistics(null)}>
            <ChartColumn aria-hidden className="size-5" /> Thống kê
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm mới
          </Button>
        </div>
      </PageTitle>
      <FilterForm {...filterFormProps}>
        {(getFieldProps) => (
          <>
            <SelectField label="Trạng thái" {...getFieldProps('active')}>
              <option value="">Tất cả trạng thái</option>
              <option value="1">Đang hoạt động</option>
              <option value="0">Đã tắt</option>
            </SelectField>
            <SelectField label="Danh mục" {...getFieldProps('category')}>
              <option value="">Tất cả danh mục</option>
              {renderOptions(categories.data?.categories)}
            </SelectField>
            <SelectField label="Nhà cung cấp" {...getFieldProps('provider')}>
              <option value="">Tất cả nhà cung cấp</option>
              {renderOptions(providers.data?.providers)}
            </SelectField>
          </>
        )}
      </FilterForm>
      <PagedTable
        label="Affiliate links"
        columns={columns}
        list={list}
        loading="Đang tải..."
        loadErrorText={loadErrorText}
        empty="Không tìm thấy affiliate link nào"
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        pages={getOuterAndNearbyPages(list.currentPage, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: 'Previous', narrow: 'Previous' }}
        forward={{ wide: 'Next', narrow: 'Next' }}
      >
        <ShownRows of={list} />
      </PageBar>
      <AffiliateDialog opening={editing} list={editableList} />
      <DeleteAffiliateDialog opening={deleting} list={editableList} />
      <RecordDialog opening={statisticsOpening} size="large" title="Thống kê Affiliate Marketing">
        {() => <AdminAffiliateStatisticsPanel />}
      </RecordDialog>
    </>
  )
}

/**
 * Shared by the toast and the table, so both report a failure in the same words. It can stand
 * below its users because they read it while rendering, after the module has been evaluated.
 */
const loadErrorText = 'Không thể tải danh sách affiliate links'
