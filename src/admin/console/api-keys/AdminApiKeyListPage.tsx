import {
  Activity,
  ChartColumn,
  DollarSign,
  Key,
  Plus,
  TrendingUp,
  TriangleAlert,
} from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import type { EditableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, applyRowChange } from '@/admin/kit/listChanges'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { Tile, Tiles } from '@/admin/kit/figures'
import { formatMoney } from '@/admin/kit/formats'
import { DeleteDialog, EditDialog, RecordDialog } from '@/admin/kit/overlays'
import { PagedTable } from '@/admin/kit/PagedTable'
import { PageTitle } from '@/admin/kit/parts'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { matchesSearch } from '@/ui/matchesSearch'
import { useLoaded, useLoadedWithReset } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { fetchAdminApiProviders } from '../api-providers/service'
import { ApiKeyFilters, noFilters } from './ApiKeyFilters'
import { ApiKeyForm } from './ApiKeyForm'
import { columns } from './columns'
import { RecommendationBanner, Recommendations } from './Recommendations'
import {
  createAdminApiKey,
  deleteAdminApiKey,
  fetchAdminApiKeys,
  fetchApiKeyRotationRecommendations,
  resetAllAdminApiKeyQuotas,
  updateAdminApiKey,
} from './service'
import type { ApiKey } from './types'
import { UsageLogs } from './UsageLogs'
import { UsageStatistics } from './UsageStatistics'
import { useApiKeyActions } from './useApiKeyActions'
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
  // The provider is read from the URL, so that the browser's "Back" shows the previous provider.
  const [filters, setFilters] = useState(noFilters)
  const [appliedStatus, applyStatus] = useState('')
  useEffect(() => setFilters((old) => ({ ...old, provider_id })), [provider_id])
  const list = useLoadedWithReset(
    provider_id,
    (id) => fetchAdminApiKeys({ provider_id: id, is_active: appliedStatus }),
    () => toast.error(listFailed),
  )
  const rows = (list.data?.data ?? []).filter((key) => matchesFilters(key, filters))
  const keys: EditableList<ApiKey> = {
    rows: list.data?.data ?? [],
    setRows: (change) => list.setData((old) => ({ ...old, data: change(old.data) })),
    reload() {
      list.reload()
      usage.reloadQuota()
    },
    refreshSilently: list.refreshSilently,
    waitUntilLoaded: list.waitUntilLoaded,
  }
  const loadedProviders = useLoaded(
    null,
    () => fetchAdminApiProviders({ is_active: 'true' }),
    () => toast.error(providersFailed),
  )
  const providers = loadedProviders.data?.data ?? []
  const selected = providers.find(({ id }) => String(id) === provider_id)
  const usage = useProviderUsage(selected)
  const loadedRecommendations = useLoaded(null, fetchApiKeyRotationRecommendations)
  const recommendations = loadedRecommendations.data?.recommendations ?? []

  const showProvider = (id: string) =>
    void navigate(id ? `${adminAddresses.apiKeys}?provider=${id}` : adminAddresses.apiKeys)

  const [editing, edit] = useOpening<ApiKey | undefined>()
  const [deleting, askToDelete] = useOpening<ApiKey>()
  const [logsOpening, showLogs] = useOpening<ApiKey>()
  const [statisticsOpening, showStatistics] = useOpening<null>()
  const [recommendationsOpening, showRecommendations] = useOpening<null>()
  const showResetQuotas = (ids: number[]) => applyRowChange(keys, ids, { request_used: 0 })
  const actions = useApiKeyActions({
    keys,
    onReset: ({ id }) => showResetQuotas([id]),
    onLogs: showLogs,
    onEdit: edit,
    onDelete: askToDelete,
  })
  const [resetAll] = useAction(async (slug: string) => {
    try {
      await resetAllAdminApiKeyQuotas(slug)
    } catch (failure) {
      toastFailure('Không thể reset tất cả quota')(failure)
      return refreshAfterFailure(failure, keys.refreshSilently)
    }
    toast.success('Reset tất cả quota thành công')
    showResetQuotas((list.data?.data ?? []).map(({ id }) => id))
  })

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
          <Button look="secondary" onClick={() => showRecommendations(null)}>
            <TriangleAlert aria-hidden className="size-5" /> Khuyến nghị
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm mới
          </Button>
        </div>
      </PageTitle>
      {usage.quota && (
        <Tiles>
          {/* The figures are texts, because `Tile` groups the digits of numbers. */}
          <Tile
            icon={<Key aria-hidden className={figureIcon} />}
            label="Tổng API Keys"
            value={String(usage.quota.total_keys ?? 0)}
          />
          <Tile
            icon={<Activity aria-hidden className={figureIcon} />}
            label="Keys hoạt động"
            value={String(usage.quota.active_keys ?? 0)}
          />
          <Tile
            icon={<TrendingUp aria-hidden className={figureIcon} />}
            label="Tổng requests"
            value={String(usage.quota.total_requests ?? 0)}
          />
          <Tile
            icon={<DollarSign aria-hidden className={figureIcon} />}
            label="Tổng chi phí"
            value={formatMoney(usage.quota.total_cost)}
          />
        </Tiles>
      )}
      {recommendations.length > 0 && (
        <RecommendationBanner
          count={recommendations.length}
          onOpen={() => showRecommendations(null)}
        />
      )}
      <ApiKeyFilters
        filters={filters}
        providers={providers}
        onChange={setFilters}
        onApply={() => {
          applyStatus(filters.is_active)
          if (filters.provider_id === provider_id) list.reload()
          else showProvider(filters.provider_id)
        }}
        onReset={() => {
          setFilters(noFilters)
          applyStatus('')
          if (provider_id) showProvider('')
        }}
        onResetQuotas={selected && (() => void resetAll(selected.slug))}
      />
      <PagedTable
        label="API Keys"
        columns={[...columns, actions]}
        list={{ ...list, rows }}
        loading="Đang tải..."
        loadErrorText={listFailed}
        empty="Không tìm thấy API key nào"
      />

      <EditDialog
        opening={editing}
        list={keys}
        title={(key) => (key ? 'Chỉnh sửa API key' : 'Thêm API key mới')}
      >
        {({ record: key, close, onSaved }) => (
          <div className="space-y-4">
            <IfLoadFailed of={loadedProviders}>{providersFailed}.</IfLoadFailed>
            <ApiKeyForm
              apiKey={key}
              providers={providers}
              onCancel={close}
              onSubmit={async (fields) => {
                const request = key ? updateAdminApiKey(key.id, fields) : createAdminApiKey(fields)
                onSaved((await request).data)
              }}
            />
          </div>
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={keys}
        title="Xóa API key"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa API key "${name}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) => deleteAdminApiKey(id)}
        errorText="Không thể xóa API key"
        onDeleted={() => toast.success('Xóa API key thành công')}
      />
      <RecordDialog opening={statisticsOpening} size="large" title="Thống kê sử dụng API">
        {() => <UsageStatistics {...usage} />}
      </RecordDialog>
      <RecordDialog
        opening={logsOpening}
        size="large"
        title={({ name }) => `Logs sử dụng - ${name}`}
      >
        {({ record }) => <UsageLogs apiKey={record} />}
      </RecordDialog>
      <RecordDialog
        opening={recommendationsOpening}
        size="large"
        title="Khuyến nghị quản lý API Keys"
      >
        {() =>
          loadedRecommendations.data ? (
            <Recommendations items={recommendations} />
          ) : (
            <IfLoadFailed of={loadedRecommendations}>Không thể tải khuyến nghị.</IfLoadFailed>
          )
        }
      </RecordDialog>
    </>
  )
}

const listFailed = 'Không thể tải danh sách API keys'
const providersFailed = 'Không thể tải danh sách nhà cung cấp API'

function matchesFilters({ name, api_provider, key_type }: ApiKey, filters: typeof noFilters) {
  const isNamed = matchesSearch(filters.search, [name, api_provider?.name])
  return isNamed && (!filters.key_type || key_type === filters.key_type)
}
