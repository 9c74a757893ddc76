import type { ReactNode } from 'react'
import { FilterBar, Options } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { SearchField } from '@/ui/SearchField'
import type { ActivityQuery } from './service'

const periods: { value: ActivityQuery['period']; label: string }[] = [
  { value: 'daily', label: 'Hàng ngày' },
  { value: 'weekly', label: 'Hàng tuần' },
  { value: 'monthly', label: 'Hàng tháng' },
]

interface ActivityFiltersProps {
  /** Label of the field that selects the period. */
  periodLabel: string
  query: ActivityQuery
  onChange: (query: ActivityQuery) => void
  children?: ReactNode
}

export const ActivityFilters = ({
  periodLabel,
  query,
  onChange,
  children,
}: ActivityFiltersProps) => (
  <FilterBar>
    <SelectField
      label={periodLabel}
      value={query.period}
      onChange={(period) => onChange({ ...query, period: period as ActivityQuery['period'] })}
    >
      <Options of={periods} />
    </SelectField>
    <SearchField
      label="Ngày bắt đầu"
      type="date"
      pause={600}
      value={query.start_date}
      onSearch={(start_date) => onChange({ ...query, start_date })}
    />
    <SearchField
      label="Ngày kết thúc"
      type="date"
      pause={600}
      value={query.end_date}
      onSearch={(end_date) => onChange({ ...query, end_date })}
    />
    {children}
  </FilterBar>
)

const day = 86_400_000
const formatDate = (time: number) => new Date(time).toISOString().slice(0, 10)

export const lastThirtyDays = (): ActivityQuery => ({
  period: 'daily',
  start_date: formatDate(Date.now() - 30 * day),
  end_date: formatDate(Date.now()),
})
