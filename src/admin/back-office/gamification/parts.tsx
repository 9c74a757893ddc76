import { Flame, UserRound } from 'lucide-react'
import { createTimeFormatter } from '@/ui/times'
import type { Refusal } from '@/admin/kit/formErrors'
import { Badge, type Option, Options } from '@/admin/kit/parts'
import { omitEmpty } from '@/api/query'
import type { Query } from '@/api/request'
import { SelectField } from '@/ui/fields'

/** Creates the query of a list request, without empty filters. */
export const createPageQuery = ({ page, ...filters }: Query) =>
  omitEmpty({ page, per_page: 15, ...filters })

const dayFormat = new Intl.DateTimeFormat('vi-VN', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
})

const formatShortDate = createTimeFormatter(dayFormat.format, 'N/A')

/** Formats the date without converting it to the browser's time zone. */
export const formatDay = (date: string | null | undefined) => formatShortDate(date?.slice(0, 10))

/** Parses an amount and drops its decimals. Validation, preview and request all use this number. */
export const parseInteger = (text: string) =>
  text.trim() === '' ? Number.NaN : Math.trunc(Number(text))

/** The `onRefused` function of a form. Shows an alert if no field shows an error. */
export function alertRefusal(_: unknown, { hasVisibleErrors }: Refusal) {
  if (!hasVisibleErrors) window.alert('Có lỗi xảy ra. Vui lòng thử lại sau.')
}

interface Sorting {
  sort_by: string
  sort_direction: string
}

interface SortFieldProps {
  value: Sorting
  /** Each value joins a field and a direction, such as "name-asc". */
  options: Option[]
  onChange: (sorting: Sorting) => void
}

/** Changes sort field and direction together, so that the list loads only once. */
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
  /** Complete URL of the picture. */
  avatar?: string | null
}

interface LearnerCellProps {
  user: Learner | null | undefined
  /** Text below the name; by default the e-mail address. */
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
      {/* Administrators need the id for forms that ask for user ids. */}
      {!detail && user?.id && <span className="block text-sm text-slate-600">ID: {user.id}</span>}
    </span>
  </span>
)

export const StreakBadge = ({ days }: { days: number | null | undefined }) => (
  <Badge tone="yellow">
    <Flame aria-hidden className="size-3.5" /> {days ?? 0} ngày
  </Badge>
)
