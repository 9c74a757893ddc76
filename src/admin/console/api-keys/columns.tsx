import { Key } from 'lucide-react'
import type { Column } from '@/admin/kit/DataTable'
import { formatDateTime, formatMoney } from '@/admin/kit/formats'
import { ActiveBadge, Badge } from '@/admin/kit/parts'
import { KeyTypeAndQuota } from './parts'
import type { ApiKey } from './types'

export const columns: Column<ApiKey>[] = [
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
  { header: 'Loại & Quota', cell: (key) => <KeyTypeAndQuota apiKey={key} /> },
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
]
