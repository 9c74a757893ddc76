import { Flame, UserRound } from 'lucide-react'
import { timeFormat } from '@/ui/times'
import { Badge, type Option, Options } from '@/admin/kit/parts'
import { omitEmpty } from '@/api/query'
import type { Query } from '@/api/request'
import { SelectField } from '@/ui/fields'

/** What the lists ask for; filters that aren't set don't travel. */
export const pageQuery = ({ page, ...filters }: Query) =>
  omitEmpty({ page, per_page: 15, ...filters })

/** A number in the viewer's own grouping; a missing one is none. */
export const formatNumber = (number: number | null | undefined) => (number ?? 0).toLocaleString()

const day = new Intl.DateTimeFormat('vi-VN', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
})

const dayText = timeFormat(day.format, 'N/A')

/** A day as it is written, wherever the viewer is. */
export const formatDay = (date: string | null | undefined) => dayText(date?.slice(0, 10))

/** Amounts are whole: what is judged, shown and sent is the same number. */
export const whole = (text: string) => (text.trim() === '' ? Number.NaN : Math.trunc(Number(text)))

interface Sorting {
  sort_by: string
  sort_direction: string
}

interface SortFieldProps {
  value: Sorting
  /** Each field and direction joined by a hyphen. */
  options: Option[]
  onChange: (sorting: Sorting) => void
}

/** Field and direction in one choice, so that they make one load. */
export const SortField = ({ value, options, onChange }: SortFieldProps) => (
  <SelectField
    label="Sắp xếp theo"
    value={`${value.sort_by}-${value.sort_direction}`}
    onChange={(sorting) => {
      const [sort_by = '', sort_direction = ''] = sorting.split('-')
      onChange({ sort_by, sort_direction })
    }}
  >
    <Options of={options} />
  </SelectField>
)

export interface Learner {
  id?: number | null
  name?: string | null
  email?: string | null
  /** The picture's address, used as it comes. */
  avatar?: string | null
}

interface LearnerCellProps {
  user: Learner | null | undefined
  /** The line under the name; the e-mail unless the page has another. */
  detail?: string
}

export const LearnerCell = ({ user, detail }: LearnerCellProps) => (
  <span className="flex items-center gap-3">
    {user?.avatar ? (
      <img src={user.avatar} alt="" className="size-10 shrink-0 rounded-full object-cover" />
    ) : (
      <span className="inline-flex size-10 shrink-0 items-center justify-center rounded-full bg-slate-200">
        <UserRound aria-hidden className="size-5" />
      </span>
    )}
    <span className="min-w-0 break-words">
      <b className="block font-semibold">{user?.name || 'N/A'}</b>
      <span className="block text-sm text-slate-600">{detail ?? (user?.email || 'N/A')}</span>
      {/* Some forms ask for it. */}
      {!detail && user?.id && <span className="block text-sm text-slate-600">ID: {user.id}</span>}
    </span>
  </span>
)

export const StreakBadge = ({ days }: { days: number | null | undefined }) => (
  <Badge tone="yellow">
    <Flame aria-hidden className="size-3.5" /> {days ?? 0} ngày
  </Badge>
)
