import type { Learner } from '../gamification/parts'

export interface AdminUserExperience {
  /** Same as `user_id`, because these records have no id of their own. */
  id: number
  user_id: number
  user?: Learner | null
  total_xp?: number | null
  current_level?: number | null
  coins?: number | null
  updated_at?: string | null
}
