import type { Learner } from '../gamification/parts'

export interface AdminUserExperience {
  /** The learner's: experience has no id of its own. */
  id: number
  user_id: number
  user?: Learner | null
  total_xp?: number
  current_level?: number
  coins?: number
  updated_at?: string | null
}
