import type { Data } from '@/api/responses'
import { get, getList, path } from '@/api/request'
import { updateCurrentUser, currentUser } from './user'
import { createSameUserCheck } from './userChange'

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

/** A learner who hasn't begun may have none of these records yet. */
const getIfAny = <Row>(...request: Parameters<typeof get>) => get<Data<Row | null>>(...request)

/** The level in the top bar follows. */
export async function fetchExperience() {
  const isSameUser = createSameUserCheck()
  const answer = await getIfAny<UserExperience>(path`/experience`, 'Error fetching experience:')
  const { current_level } = answer.data ?? {}
  const user = currentUser()
  if (
    current_level != null &&
    user &&
    isSameUser() &&
    user.experience?.current_level !== current_level
  ) {
    updateCurrentUser(user.id, { experience: { current_level } })
  }
  return answer
}

/** After what brings points. */
export const refreshLevel = () => void fetchExperience().catch(() => {}) // logged already

export const fetchTodayCheckinStatus = (options?: { requireFresh: boolean }) =>
  getIfAny<CheckinStatus>(path`/checkin/today`, 'Error checking today status:', undefined, options)
export const fetchCheckinStreak = () =>
  getIfAny<Figures>(path`/checkin/streak`, 'Error fetching streak info:')
export const fetchUserAchievements = () =>
  getList<Figures>(path`/achievements/user`, 'Error fetching user achievements:')
export const fetchAchievementProgress = () =>
  getIfAny<Figures>(path`/achievements/progress`, 'Error fetching achievement progress:')
export const fetchWalletInfo = () =>
  getIfAny<Figures>(path`/rewards/wallet`, 'Error fetching wallet info:')
