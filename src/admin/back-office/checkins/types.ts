import type { Learner } from '../gamification/parts'

export interface Checkin {
  id: number
  user_id: number
  user?: Learner | null
  /** Formatted as "YYYY-MM-DD". */
  checkin_date: string
  current_streak?: number | null
  xp_earned?: number | null
  created_at: string
}

export interface TopStreakEntry {
  user_id: number
  user?: Learner | null
  current_streak: number
  last_checkin_date: string
}
