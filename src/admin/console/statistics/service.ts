import { get, path } from '@/api/request'

const ADMIN_STATISTICS_API = path`/admin/statistics`

/** Counts of the whole system; times are in seconds. */
export interface SystemStatistics {
  total_users: number
  new_users_today: number
  new_users_this_week: number
  new_users_this_month: number
  active_today: number
  active_this_week: number
  active_this_month: number
  total_courses: number
  total_lessons: number
  total_vocabularies: number
  completed_lessons: number
  exam_attempts: number
  practice_sessions: number
  total_study_time: number | null
  avg_study_time_per_user: number | null
}

/** A series for each kind of activity, with one number for each label. */
export interface ActivityStatistics {
  labels: string[]
  active_users: number[]
  new_users: number[]
  lesson_completions: number[]
  exam_attempts: number[]
}

export interface ActivityQuery {
  period: 'daily' | 'weekly' | 'monthly'
  /** Days as "YYYY-MM-DD". */
  start_date: string
  end_date: string
}

export const fetchSystemStatistics = () =>
  get<SystemStatistics>(path`${ADMIN_STATISTICS_API}/system`, 'Error fetching system statistics:')

export const fetchActivityStatistics = (query: ActivityQuery) =>
  get<ActivityStatistics>(
    path`${ADMIN_STATISTICS_API}/activity`,
    'Error fetching activity statistics:',
    { ...query },
  )
