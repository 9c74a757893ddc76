import { CalendarPlus, CircleCheck, RefreshCw, TriangleAlert, Users, X } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { applyRowChange } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { formatDateTime } from '@/admin/kit/formats'
import { Badge, PageTitle } from '@/admin/kit/parts'
import { describeFailure } from '@/admin/kit/failures'
import { useSelection } from '@/admin/kit/useSelection'
import { useAction } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { FirstPagesBar, SearchBar, noFilters } from '../listBar'
import { formatPlanPrice } from '../price-plans/types'
import {
  CancelDialog,
  ExtensionDialog,
  showNewEndDates,
  describeSubscriptionExtensionFailure,
} from './dialogs'
import {
  type Subscription,
  bulkExtensionDays,
  fetchAdminSubscriptions,
  updateManyAdminSubscriptions,
} from './service'

/** Lists all subscriptions, or those of one plan if the URL contains a plan id. */
const AdminSubscriptionListPage = () => {
  const { planId } = useParams()
  return (
    <AdminOnly>
      <Subscriptions key={planId} planId={planId} />
    </AdminOnly>
  )
}
export default AdminSubscriptionListPage

const perPage = 15
const loadErrorText = 'Không thể tải danh sách đăng ký'
const statuses = [
  { value: 'active', label: 'Đang hoạt động', tone: 'green', icon: CircleCheck },
  { value: 'expired', label: 'Hết hạn', tone: 'red', icon: TriangleAlert },
  { value: 'cancelled', label: 'Đã hủy', tone: 'grey', icon: X },
  { value: 'pending', label: 'Chờ xử lý', tone: 'yellow', icon: RefreshCw },
] as const

function Status({ of }: { of: string }) {
  const { tone, label, icon: Icon } = statuses.find(({ value }) => value === of) ?? statuses[3]
  return (
    <Badge tone={tone}>
      <Icon aria-hidden className="size-3.5" /> {label}
    </Badge>
  )
}

function Subscriptions({ planId }: { planId: string | undefined }) {
  const listQuery = useListQuery(noFilters)
  const { query, goToPage } = listQuery
  const list = usePagedList({
    query,
    load: ({ status, search, page }) =>
      fetchAdminSubscriptions(planId, {
        limit: perPage,
        page,
        status: status === 'all' ? undefined : status,
        search: search || undefined,
      }),
    onFailure: () => toast.error(loadErrorText),
    goToPage,
    perPage,
  })
  const selection = useSelection({
    list,
    label: ({ id, user }: Subscription) => user?.name ?? `đăng ký ${id}`,
  })
  const [canceling, askToCancel] = useOpening<Subscription>()
  const [extending, askToExtend] = useOpening<Subscription>()

  const columns: Column<Subscription>[] = [
    selection.column,
    {
      header: 'Người dùng',
      cell: ({ user }) => (
        <div className="flex items-center gap-3">
          <span className="inline-flex size-10 shrink-0 items-center justify-center rounded-full bg-slate-100 text-slate-600 @max-2xl:hidden">
            <Users aria-hidden className="size-5" />
          </span>
          <div className="min-w-0 break-words">
            <p className="font-semibold">{user?.name ?? 'N/A'}</p>
            <p className="text-slate-600">{user?.email ?? 'N/A'}</p>
          </div>
        </div>
      ),
    },
    {
      header: 'Gói giá',
      cell: ({ price_plan: plan }) => (
        <>
          {plan?.name ?? 'N/A'}
          <span className="block text-slate-600">
            {formatPlanPrice(plan?.price, plan?.currency)}
          </span>
        </>
      ),
    },
    {
      header: 'Thời gian',
      cell: ({ starts_at, ends_at }) => (
        <div className="whitespace-nowrap">
          <p>Bắt đầu: {formatDateTime(starts_at)}</p>
          Kết thúc: {formatDateTime(ends_at)}
        </div>
      ),
    },
    { header: 'Trạng thái', cell: ({ status }) => <Status of={status} /> },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (row) => (
        <div className="flex">
          {row.status === 'active' && (
            <IconButton icon={CalendarPlus} label="Gia hạn" onClick={() => askToExtend(row)} />
          )}
          {row.status !== 'cancelled' && (
            <IconButton icon={X} label="Hủy đăng ký" onClick={() => askToCancel(row)} />
          )}
        </div>
      ),
    },
  ]

  return (
    <>
      <PageTitle
        title={planId ? 'Đăng ký theo gói' : 'Quản lý Đăng ký'}
        text="Quản lý các đăng ký gói giá của người dùng"
        back={adminAddresses.pricePlans}
      />
      {selection.chosen.length > 0 && (
        <BulkBar
          selectedIds={selection.chosen}
          onDone={(action) => {
            selection.deselect(selection.chosen)
            if (action === 'cancel') applyRowChange(list, selection.chosen, { status: 'cancelled' })
            else showNewEndDates(list, selection.chosen, bulkExtensionDays)
          }}
          onFailure={(failure) => selection.handleRefusal(failure, list.refreshSilently)}
        />
      )}
      <SearchBar
        placeholder="Tìm theo tên người dùng hoặc email..."
        statuses={statuses}
        listQuery={listQuery}
        reload={list.reload}
      />
      <PagedTable
        label="Đăng ký"
        columns={columns}
        list={list}
        loading={<Loading className="" />}
        loadErrorText={loadErrorText}
        empty="Không có đăng ký nào"
      />
      <FirstPagesBar list={list} />
      <CancelDialog opening={canceling} list={list} />
      <ExtensionDialog opening={extending} list={list} />
    </>
  )
}

interface BulkBarProps {
  selectedIds: number[]
  onDone: (action: string) => void
  onFailure: (failure: unknown) => void
}

function BulkBar({ selectedIds, onDone, onFailure }: BulkBarProps) {
  const [action, setAction] = useState('')
  const [run, busy] = useAction(async () => {
    try {
      await updateManyAdminSubscriptions(selectedIds, action)
    } catch (failure) {
      toast.error(
        'Không thể thực hiện hành động hàng loạt',
        action === 'extend'
          ? describeSubscriptionExtensionFailure(failure)
          : describeFailure(failure),
      )
      return onFailure(failure)
    }
    toast.success('Thực hiện hành động hàng loạt thành công')
    setAction('')
    onDone(action)
  })
  return (
    <div className="mb-5 flex flex-wrap items-end gap-3 rounded-xl bg-blue-50 p-4">
      <p className="py-3 font-medium">Đã chọn {selectedIds.length} đăng ký</p>
      <SelectField label="Hành động" value={action} onChange={setAction}>
        <option value="">Chọn hành động</option>
        <option value="cancel">Hủy đăng ký</option>
        <option value="extend">Gia hạn 30 ngày</option>
      </SelectField>
      <Button disabled={!action || busy} onClick={run}>
        Thực hiện
      </Button>
    </div>
  )
}
