import {
  Eye,
  Pencil,
  Plus,
  Star,
  ToggleLeft,
  ToggleRight,
  Trash2,
  TrendingUp,
  Users,
} from 'lucide-react'
import { Link } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { withStatistics } from '@/admin/kit/editableList'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { useRowToggle } from '@/admin/kit/rowActions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { Tile, Tiles } from '@/admin/kit/figures'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { formatNumber } from '@/admin/kit/formats'
import { ActiveBadge, Badge, PageTitle } from '@/admin/kit/parts'
import { serverMessage, statusOf } from '@/api/request'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { shorten } from '@/ui/shorten'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { FirstPagesBar, SearchBar, noFilters } from '../listBar'
import { AdminPricePlanForm } from './AdminPricePlanForm'
import {
  createAdminPricePlan,
  deleteAdminPricePlan,
  fetchAdminPricePlanStatistics,
  fetchAdminPricePlans,
  toggleAdminPricePlanActive,
  updateAdminPricePlan,
} from './service'
import { type PricePlan, formatPlanDuration, formatPlanPrice } from './types'

const AdminPricePlanListPage = () => (
  <AdminOnly>
    <PricePlans />
  </AdminOnly>
)
export default AdminPricePlanListPage

const statuses = [
  { value: 'active', label: 'Đang hoạt động' },
  { value: 'inactive', label: 'Tạm dừng' },
]

function PricePlans() {
  const listQuery = useListQuery(noFilters)
  const { query, goToPage } = listQuery
  const statistics = useLoaded(null, fetchAdminPricePlanStatistics)
  const list = withStatistics(
    usePagedList({
      query,
      load: loadPlans,
      onFailure: () => toast.error(loadErrorText),
      goToPage,
      perPage,
    }),
    statistics,
  )
  const [editing, edit] = useOpening<PricePlan | undefined>()
  const [deleting, askToDelete] = useOpening<PricePlan>()
  const [toggle, isToggling] = useRowToggle<PricePlan>({
    field: 'is_active',
    list,
    send: toggleAdminPricePlanActive,
    onDone: (isOn) => toast.success(`${getSwitchLabel(isOn)} gói giá thành công`),
    onFailure: toastFailure('Không thể thay đổi trạng thái gói giá'),
  })

  const columns: Column<PricePlan>[] = [
    {
      header: 'Gói giá',
      cell: ({ name, description, color, is_popular }) => (
        <div className="flex max-w-xs items-center gap-3">
          <span
            className="inline-flex size-11 shrink-0 dense:size-10 items-center justify-center rounded-xl text-white"
            style={{ backgroundColor: color || '#007bff' }}
          >
            {is_popular ? <TrendingUp aria-hidden /> : <Star aria-hidden />}
          </span>
          <div className="min-w-0 break-words">
            <p className="font-semibold">
              {name} {is_popular && <Badge tone="yellow">Phổ biến</Badge>}
            </p>
            <p className="text-slate-600">{shorten(description, 50) || 'Không có mô tả'}</p>
          </div>
        </div>
      ),
    },
    {
      header: 'Giá & Thời hạn',
      cell: (plan) => (
        <>
          <b>{formatPlanPrice(plan.price, plan.currency)}</b>
          <span className="block text-slate-600">{formatPlanDuration(plan)}</span>
        </>
      ),
    },
    {
      header: 'Trạng thái',
      cell: ({ is_active, is_free, is_unlimited }) => (
        <span className="flex flex-wrap gap-1">
          <ActiveBadge isActive={is_active} on="Hoạt động" off="Tạm dừng" />
          {is_free && <Badge tone="blue">Miễn phí</Badge>}
          {is_unlimited && <Badge tone="purple">Không giới hạn</Badge>}
        </span>
      ),
    },
    {
      header: 'Thống kê',
      cell: ({ subscribers_count, total_revenue, currency }) => (
        <>
          Đăng ký: {formatNumber(subscribers_count)}
          <span className="block whitespace-nowrap">
            Doanh thu: {formatPlanPrice(total_revenue, currency)}
          </span>
        </>
      ),
    },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (plan) => (
        <div className="flex">
          <IconLink
            icon={Eye}
            label="Xem đăng ký"
            to={adminAddressOf('planSubscriptions', { planId: plan.id })}
          />
          <IconButton
            icon={Pencil}
            label="Chỉnh sửa"
            disabled={isToggling(plan)}
            onClick={() => edit(plan)}
          />
          <IconButton
            icon={plan.is_active ? ToggleRight : ToggleLeft}
            label={getSwitchLabel(!plan.is_active)}
            disabled={isToggling(plan)}
            onClick={() => toggle(plan)}
          />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(plan)} />
        </div>
      ),
    },
  ]
  const figures = statistics.data?.data
  const hasFigures = figures && Object.keys(figures).length > 0

  return (
    <>
      <PageTitle title="Quản lý Gói Giá" text="Quản lý các gói giá và đăng ký của hệ thống">
        <div className="flex flex-wrap gap-2">
          <Link to={adminAddresses.allPlanSubscriptions} className={buttonClass('secondary')}>
            <Users aria-hidden className="size-5" /> Đăng ký
          </Link>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm gói mới
          </Button>
        </div>
      </PageTitle>
      {hasFigures && (
        <Tiles>
          <Tile label="Tổng gói giá" value={figures.total_plans} />
          <Tile label="Gói đang hoạt động" value={figures.active_plans} />
          <Tile label="Tổng đăng ký" value={figures.total_subscriptions} />
          <Tile label="Tổng doanh thu" value={formatPlanPrice(figures.total_revenue, 'VND')} />
        </Tiles>
      )}
      <SearchBar
        placeholder="Tìm theo tên hoặc mô tả..."
        statuses={statuses}
        listQuery={listQuery}
        reload={list.reload}
      />
      <PagedTable
        label="Gói giá"
        columns={columns}
        list={list}
        loading={<Loading className="" />}
        loadErrorText={loadErrorText}
        empty="Không có gói giá nào"
      />
      <FirstPagesBar list={list} />

      <EditDialog
        opening={editing}
        list={list}
        size="large"
        title={(plan) => (plan ? 'Chỉnh sửa gói giá' : 'Thêm gói giá mới')}
      >
        {({ record: plan, close, onSaved }) => (
          <AdminPricePlanForm
            pricePlan={plan}
            onCancel={close}
            onSubmit={(fields) =>
              plan ? updateAdminPricePlan(plan.id, fields) : createAdminPricePlan(fields)
            }
            onSaved={({ data }) => {
              onSaved(data)
              toast.success(plan ? 'Cập nhật gói giá thành công' : 'Tạo gói giá thành công')
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xóa gói giá"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa gói giá "${name}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) => deleteAdminPricePlan(id)}
        errorText={describeDeletionFailure}
        onDeleted={() => toast.success('Xóa gói giá thành công')}
      />
    </>
  )
}

const getSwitchLabel = (isOn: boolean) => (isOn ? 'Bật' : 'Tắt')

const perPage = 15
const loadErrorText = 'Không thể tải danh sách gói giá'

const loadPlans = ({ status, search, page }: typeof noFilters & { page: number }) =>
  fetchAdminPricePlans({
    limit: perPage,
    page,
    status: status === 'all' ? undefined : status,
    search: search || undefined,
  })

const describeDeletionFailure = (failure: unknown) =>
  statusOf(failure) === 400
    ? (serverMessage(failure) ?? 'Không thể xóa gói giá này')
    : 'Không thể xóa gói giá'
