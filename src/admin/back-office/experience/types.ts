import type { Learner } from '../gamification/parts'

export interface AdminUserExperience {
  /** The learner's: experience has no id of its own. */
  id: number
  user_id: number
  user?: Learner | null
  total_xp?: number | null
  current_level?: number | null
  coins?: number | null
  updated_at?: string | null
}
