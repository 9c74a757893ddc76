import { getList, path, getRecord } from '@/api/request'

export interface UserExperience {
  total_xp: number
  current_level: number
  level_info?: {
    xp_needed_for_next_level: number
    total_xp: number
    next_level_xp: number
  } | null
  /** A percentage with fractions. */
  progress_to_next_level?: number | null
}

export interface CheckinStatus {
  can_checkin: boolean
  checked_in: boolean
  next_reward_xp: number
  current_streak: number
}

/** Records of which no page reads a field yet. */
export type Figures = Record<string, unknown>

export const fetchExperience = () =>
  getRecord<UserExperience>(path`/experience`, 'Error fetching experience:')
export const fetchTodayCheckinStatus = () =>
  getRecord<CheckinStatus>(path`/checkin/today`, 'Error checking today status:')
export const fetchCheckinStreak = () =>
  getRecord<Figures>(path`/checkin/streak`, 'Error fetching streak info:')
export const fetchUserAchievements = () =>
  getList<Figures>(path`/achievements/user`, 'Error fetching user achievements:')
export const fetchAchievementProgress = () =>
  getRecord<Figures>(path`/achievements/progress`, 'Error fetching achievement progress:')
export const fetchWalletInfo = () =>
  getRecord<Figures>(path`/rewards/wallet`, 'Error fetching wallet info:')
