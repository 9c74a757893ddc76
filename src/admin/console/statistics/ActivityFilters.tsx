import type { ReactNode } from 'react'
import { toDateInput } from '@/admin/kit/formats'
import { FilterBar, Options } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { SearchField } from '@/ui/SearchField'
import type { Loaded } from '@/ui/useLoaded'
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
  /** The activity of the chosen period. If loading fails, a message appears below the filters. */
  activity: Pick<Loaded<unknown>, 'data' | 'failure' | 'loading' | 'reload'>
  children?: ReactNode
}

export const ActivityFilters = ({
  periodLabel,
  query,
  onChange,
  activity,
  children,
}: ActivityFiltersProps) => (
  <>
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
    <div className="mb-3 empty:hidden">
      <IfLoadFailed of={activity}>
        Không thể tải thống kê hoạt động.
        {activity.data !== undefined && ' Số liệu bên dưới vẫn là của khoảng thời gian trước đó.'}
      </IfLoadFailed>
    </div>
  </>
)

const day = 86_400_000

export const lastThirtyDays = (): ActivityQuery => ({
  period: 'daily',
  start_date: toDateInput(Date.now() - 30 * day),
  end_date: toDateInput(Date.now()),
})
