import { toArray } from '@/api/responses'
import { expectRecord, get, path } from '@/api/request'

const ADMIN_STATISTICS_API = path`/admin/statistics`

const counts = [
  'total_users',
  'new_users_today',
  'new_users_this_week',
  'new_users_this_month',
  'active_today',
  'active_this_week',
  'active_this_month',
  'total_courses',
  'total_lessons',
  'total_vocabularies',
  'completed_lessons',
  'exam_attempts',
  'practice_sessions',
  'total_study_time',
  'avg_study_time_per_user',
] as const

/** Totals of the whole system. Times are in seconds. */
export type SystemStatistics = Record<(typeof counts)[number], number>

/** Each kind of activity has one number for each label. */
export interface ActivityStatistics {
  labels: string[]
  active_users: number[]
  new_users: number[]
  lesson_completions: number[]
  exam_attempts: number[]
}

type Incomplete<T> = { [Name in keyof T]?: T[Name] | null }

export interface ActivityQuery {
  period: 'daily' | 'weekly' | 'monthly'
  /** Both dates are formatted as "YYYY-MM-DD". */
  start_date: string
  end_date: string
}

/** Fails if the response has none of the fields. */
const expectAnyField = <T extends object>(response: T, fields: readonly (keyof T)[]) =>
  expectRecord(fields.some((field) => field in response) ? response : null)

/** Replaces missing numbers by 0. */
export async function fetchSystemStatistics() {
  const response = await get<Incomplete<SystemStatistics>>(
    path`${ADMIN_STATISTICS_API}/system`,
    'Error fetching system statistics:',
  )
  expectAnyField(response, counts)
  return Object.fromEntries(
    counts.map((name) => [name, Number(response[name]) || 0]),
  ) as SystemStatistics
}

export async function fetchActivityStatistics(query: ActivityQuery): Promise<ActivityStatistics> {
  const response = await get<Incomplete<ActivityStatistics>>(
    path`${ADMIN_STATISTICS_API}/activity`,
    'Error fetching activity statistics:',
    { ...query },
  )
  expectAnyField(response, ['labels'])
  return {
    labels: toArray(response.labels),
    active_users: toArray(response.active_users),
    new_users: toArray(response.new_users),
    lesson_completions: toArray(response.lesson_completions),
    exam_attempts: toArray(response.exam_attempts),
  }
}
