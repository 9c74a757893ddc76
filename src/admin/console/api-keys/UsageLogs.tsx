import { type Column, DataTable } from '@/admin/kit/DataTable'
import { formatDateTime, formatMoney } from '@/admin/kit/formats'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Badge, type Tone } from '@/admin/kit/parts'
import { Loading } from '@/ui/states'
import { useLoaded } from '@/ui/useLoaded'
import { fetchApiKeyUsageLogs } from './service'
import type { ApiKey, ApiKeyUsageLog } from './types'

const methodTones: Record<string, Tone> = { GET: 'green', POST: 'blue' }

const statusTone = (status: number): Tone =>
  status >= 200 && status < 300 ? 'green' : status >= 400 ? 'red' : 'yellow'

const columns: Column<ApiKeyUsageLog>[] = [
  { header: 'Thời gian', cell: ({ created_at }) => formatDateTime(created_at) },
  {
    header: 'Endpoint',
    cell: ({ method, endpoint }) => (
      <span className="flex max-w-60 items-center gap-2" title={endpoint}>
        <Badge tone={methodTones[method] ?? 'grey'}>{method}</Badge>
        <span className="truncate">{endpoint}</span>
      </span>
    ),
  },
  {
    header: 'Status',
    cell: ({ response_status }) => (
      <Badge tone={statusTone(response_status)}>{response_status}</Badge>
    ),
  },
  { header: 'Chi phí', cell: ({ cost }) => formatMoney(cost) },
  { header: 'Thời gian phản hồi', cell: ({ response_time_ms }) => `${response_time_ms}ms` },
]

/** Lists the requests that were made with a key today. */
export function UsageLogs({ apiKey }: { apiKey: ApiKey }) {
  const logs = useLoaded(apiKey.id, (id) =>
    fetchApiKeyUsageLogs(id, { limit: 100, period: 'today' }),
  )
  const rows = logs.data?.usage_logs ?? []
  if (rows.length) return <DataTable label="Logs sử dụng" columns={columns} rows={rows} />
  if (logs.failure) return <IfLoadFailed of={logs}>Không thể tải logs sử dụng.</IfLoadFailed>
  if (logs.loading) return <Loading label="Đang tải..." />
  return <p className="py-10 text-center text-slate-600">Không có logs sử dụng</p>
}
