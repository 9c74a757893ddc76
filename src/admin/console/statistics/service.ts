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

type Sent<T> = { [Name in keyof T]?: T[Name] | null }

export interface ActivityQuery {
  period: 'daily' | 'weekly' | 'monthly'
  /** Both dates are formatted as "YYYY-MM-DD". */
  start_date: string
  end_date: string
}

/** Fails if the response has none of the fields. */
const expectSome = <T extends object>(sent: T, fields: readonly (keyof T)[]) =>
  expectRecord(fields.some((field) => field in sent) ? sent : null)

/** Replaces missing numbers by 0. */
export async function fetchSystemStatistics() {
  const sent = await get<Sent<SystemStatistics>>(
    path`${ADMIN_STATISTICS_API}/system`,
    'Error fetching system statistics:',
  )
  expectSome(sent, counts)
  return Object.fromEntries(
    counts.map((name) => [name, Number(sent[name]) || 0]),
  ) as SystemStatistics
}

export async function fetchActivityStatistics(query: ActivityQuery): Promise<ActivityStatistics> {
  const sent = await get<Sent<ActivityStatistics>>(
    path`${ADMIN_STATISTICS_API}/activity`,
    'Error fetching activity statistics:',
    { ...query },
  )
  expectSome(sent, ['labels'])
  return {
    labels: toArray(sent.labels),
    active_users: toArray(sent.active_users),
    new_users: toArray(sent.new_users),
    lesson_completions: toArray(sent.lesson_completions),
    exam_attempts: toArray(sent.exam_attempts),
  }
}
