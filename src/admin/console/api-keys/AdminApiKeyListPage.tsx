import {
  Activity,
  ChartColumn,
  Check,
  DollarSign,
  Eye,
  Key,
  Pencil,
  Plus,
  RefreshCw,
  RotateCcw,
  Trash2,
  TrendingUp,
  TriangleAlert,
} from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { useOpening, useRecordAction } from '@/admin/kit/actions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { Tile } from '@/admin/kit/figures'
import { formatDateTime, formatMoney } from '@/admin/kit/formats'
import { DeleteDialog, RecordDialog } from '@/admin/kit/overlays'
import { ActiveBadge, Badge, PageTitle } from '@/admin/kit/parts'
import { failureText } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { useLoaded } from '@/ui/newest'
import { toast, toastFailure } from '@/ui/toast'
import { fetchAdminApiProviders } from '../api-providers/service'
import { ApiKeyFilters, noFilters } from './ApiKeyFilters'
import { ApiKeyForm } from './ApiKeyForm'
import { KeyQuota } from './parts'
import { RecommendationBanner, Recommendations } from './Recommendations'
import {
  createAdminApiKey,
  deleteAdminApiKey,
  fetchAdminApiKeys,
  fetchApiKeyRotationRecommendations,
  resetAdminApiKeyQuota,
  resetAllAdminApiKeyQuotas,
  testAdminApiKey,
  updateAdminApiKey,
} from './service'
import type { ApiKey } from './types'
import { UsageLogs } from './UsageLogs'
import { UsageStatistics } from './UsageStatistics'
import { useProviderUsage } from './useProviderUsage'

const AdminApiKeyListPage = () => (
  <AdminOnly>
    <ApiKeys />
  </AdminOnly>
)
export default AdminApiKeyListPage

function ApiKeys() {
  const navigate = useNavigate()
  const provider_id = useSearchParams()[0].get('provider') ?? ''
  // Provider and status wait for their button: each load takes them as they then stand.
  const [filters, setFilters] = useState({ ...noFilters, provider_id })
  const list = useLoaded(null, () =>
    fetchAdminApiKeys({ provider_id: filters.provider_id, is_active: filters.is_active }).catch(
      toastFailure(listFailed),
    ),
  )
  const rows = (list.data?.data ?? []).filter((key) => isFound(key, filters))
  const providers = useLoaded(null, loadProviders).data?.data ?? []
  const selected = providers.find(({ id }) => String(id) === provider_id)
  const usage = useProviderUsage(selected)
  const advice = useLoaded(null, fetchApiKeyRotationRecommendations).data?.recommendations ?? []

  const showProvider = (id: string) => {
    if (id !== provider_id) {
      void navigate(id ? `${adminAddresses.apiKeys}?provider=${id}` : adminAddresses.apiKeys)
    }
  }

  const [editing, edit] = useOpening<ApiKey | undefined>()
  const [deleting, askToDelete] = useOpening<ApiKey>()
  const [reading, showLogs] = useOpening<ApiKey>()
  const [counting, showStatistics] = useOpening<null>()
  const [advising, showAdvice] = useOpening<null>()
  const [test, isTesting] = useRecordAction(
    async ({ id }: ApiKey) => {
      const { success, message } = await testAdminApiKey(id)
      toast[success ? 'success' : 'error'](message)
    },
    (failure) => toast.error(`Lỗi khi kiểm tra API key: ${failureText(failure) ?? ''}`),
  )
  const loadAfterReset = () => {
    list.reload()
    usage.reloadQuota()
  }
  const [resetQuota, isResetting] = useRecordAction(
    async ({ id }: ApiKey) => {
      await resetAdminApiKeyQuota(id)
      toast.success('Reset quota thành công')
      loadAfterReset()
    },
    () => toast.error('Không thể reset quota'),
  )
  const [resetAll] = useAction(async () => {
    try {
      await resetAllAdminApiKeyQuotas(selected!.slug)
    } catch {
      return toast.error('Không thể reset tất cả quota')
    }
    toast.success('Reset tất cả quota thành công')
    loadAfterReset()
  })

  const columns: Column<ApiKey>[] = [
    {
      header: 'Tên',
      cell: ({ name, is_default }) => (
        <span className="flex flex-wrap items-center gap-1.5">
          <Key aria-hidden className="size-4 text-slate-500" />
          <b className="min-w-0 font-semibold break-words">{name}</b>
          {is_default && <Badge tone="purple">Mặc định</Badge>}
        </span>
      ),
    },
    {
      header: 'Nhà cung cấp',
      cell: ({ api_provider }) => (
        <>
          {api_provider?.name}
          <span className="block text-xs text-slate-600">{api_provider?.category}</span>
        </>
      ),
    },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) => <ActiveBadge isActive={is_active} off="Đã tắt" />,
    },
    { header: 'Loại & Quota', cell: (key) => <KeyQuota of={key} /> },
    {
      header: 'Chi phí',
      cell: ({ total_cost, cost_per_request }) => (
        <>
          {formatMoney(total_cost)}
          <span className="block text-xs text-slate-600">{formatMoney(cost_per_request)}/req</span>
        </>
      ),
    },
    {
      header: 'Lần cuối sử dụng',
      cell: ({ last_used_at }) => (last_used_at ? formatDateTime(last_used_at) : 'Chưa sử dụng'),
    },
    {
      header: 'Hết hạn',
      cell: ({ expires_at }) => (expires_at ? formatDateTime(expires_at) : 'Không giới hạn'),
    },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (key) => (
        <div className="ml-auto flex w-30 flex-wrap justify-end">
          <IconButton icon={Eye} label="Xem logs" onClick={() => showLogs(key)} />
          <IconButton
            icon={isResetting(key) ? RefreshCw : RotateCcw}
            iconClass={isResetting(key) ? 'size-5 animate-spin' : undefined}
            label="Reset quota"
            disabled={isResetting(key)}
            onClick={() => resetQuota(key)}
          />
          <IconButton
            icon={isTesting(key) ? RefreshCw : Check}
            iconClass={isTesting(key) ? 'size-5 animate-spin' : undefined}
            label="Kiểm tra"
            disabled={isTesting(key)}
            onClick={() => test(key)}
          />
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(key)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(key)} />
        </div>
      ),
    },
  ]
  const figureIcon = 'size-7 shrink-0 text-brand-strong'

  return (
    <>
      <PageTitle
        back={adminAddresses.apiProviders}
        title={selected ? `API Keys - ${selected.name}` : 'Quản lý API Keys'}
        text={selected && `Danh mục: ${selected.category}`}
      >
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => showStatistics(null)}>
            <ChartColumn aria-hidden className="size-5" /> Thống kê
          </Button>
          <Button look="secondary" onClick={() => showAdvice(null)}>
            <TriangleAlert aria-hidden className="size-5" /> Khuyến nghị
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm mới
          </Button>
        </div>
      </PageTitle>
      {usage.quota && (
        <div className="mb-5 grid grid-cols-2 gap-3 lg:grid-cols-4">
          <Tile
            icon={<Key aria-hidden className={figureIcon} />}
            label="Tổng API Keys"
            value={usage.quota.total_keys}
          />
          <Tile
            icon={<Activity aria-hidden className={figureIcon} />}
            label="Keys hoạt động"
            value={usage.quota.active_keys}
          />
          <Tile
            icon={<TrendingUp aria-hidden className={figureIcon} />}
            label="Tổng requests"
            value={usage.quota.total_requests}
          />
          <Tile
            icon={<DollarSign aria-hidden className={figureIcon} />}
            label="Tổng chi phí"
            value={formatMoney(usage.quota.total_cost)}
          />
        </div>
      )}
      {advice.length > 0 && (
        <RecommendationBanner count={advice.length} onOpen={() => showAdvice(null)} />
      )}
      <ApiKeyFilters
        filters={filters}
        providers={providers}
        onChange={setFilters}
        onApply={() => {
          showProvider(filters.provider_id)
          list.reload()
        }}
        onReset={() => {
          setFilters(noFilters)
          showProvider('')
        }}
        onResetQuotas={selected && resetAll}
      />
      <DataTable
        label="API Keys"
        columns={columns}
        rows={rows}
        loading={list.loading && 'Đang tải...'}
        empty={list.failure ? listFailed : 'Không tìm thấy API key nào'}
      />

      <RecordDialog
        opening={editing}
        title={(key) => (key ? 'Chỉnh sửa API key' : 'Thêm API key mới')}
      >
        {({ record: key, close }) => (
          <ApiKeyForm
            apiKey={key}
            providers={providers}
            onCancel={close}
            onSubmit={async (fields) => {
              await (key ? updateAdminApiKey(key.id, fields) : createAdminApiKey(fields))
              close()
              list.reload()
            }}
          />
        )}
      </RecordDialog>
      <DeleteDialog
        opening={deleting}
        title="Xóa API key"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa API key "${name}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) => deleteAdminApiKey(id).catch(toastFailure('Không thể xóa API key'))}
        onDeleted={() => {
          toast.success('Xóa API key thành công')
          list.reload()
        }}
      />
      <RecordDialog opening={counting} size="large" title="Thống kê sử dụng API">
        {() => <UsageStatistics {...usage} />}
      </RecordDialog>
      <RecordDialog opening={reading} size="large" title={({ name }) => `Logs sử dụng - ${name}`}>
        {({ record }) => <UsageLogs apiKey={record} />}
      </RecordDialog>
      <RecordDialog opening={advising} size="large" title="Khuyến nghị quản lý API Keys">
        {() => <Recommendations of={advice} />}
      </RecordDialog>
    </>
  )
}

const listFailed = 'Không thể tải danh sách API keys'

const loadProviders = () =>
  fetchAdminApiProviders({ is_active: 'true' }).catch(
    toastFailure('Không thể tải danh sách nhà cung cấp API'),
  )

function isFound({ name, api_provider, key_type }: ApiKey, filters: typeof noFilters) {
  const search = filters.search.toLowerCase()
  const isNamed = [name, api_provider?.name].some((text) => text?.toLowerCase().includes(search))
  return isNamed && (!filters.key_type || key_type === filters.key_type)
}
