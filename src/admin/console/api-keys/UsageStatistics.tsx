import { Tile } from '@/admin/kit/figures'
import { formatMoney } from '@/admin/kit/formats'
import { Options } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { API_USAGE_PERIODS } from './types'
import type { useProviderUsage } from './useProviderUsage'

/** Converts "total_cost" to "Total Cost". */
const formatHeading = (name: string) =>
  name.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())

/** Returns a text, because `Tile` groups the digits of numbers, and the value may be a year or an id. */
const formatValue = (name: string, value: number | string | null) =>
  typeof value === 'number' && name.includes('cost') ? formatMoney(value) : String(value ?? 0)

export const UsageStatistics = ({
  statistics,
  period,
  choosePeriod,
}: ReturnType<typeof useProviderUsage>) => (
  <div className="space-y-4">
    <SelectField label="Thời gian:" className="max-w-xs" value={period} onChange={choosePeriod}>
      <Options of={API_USAGE_PERIODS} />
    </SelectField>
    {statistics.loading ? (
      <Loading label="Đang tải thống kê..." />
    ) : statistics.failure ? (
      <IfLoadFailed of={statistics}>Không thể tải thống kê.</IfLoadFailed>
    ) : statistics.data?.usage_stats ? (
      <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
        {Object.entries(statistics.data.usage_stats).map(([name, value]) => (
          <Tile key={name} label={formatHeading(name)} value={formatValue(name, value)} />
        ))}
      </div>
    ) : (
      <p className="py-10 text-center text-slate-600">Không có dữ liệu thống kê</p>
    )}
  </div>
)
