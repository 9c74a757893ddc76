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
  /** A percentage, which can have decimal places. */
  progress_to_next_level?: number | null
}

export interface CheckinStatus {
  can_checkin: boolean
  checked_in: boolean
  next_reward_xp: number
  current_streak: number
}

/** A record whose fields no page uses yet. */
export type Figures = Record<string, unknown>

/** Fetches a record that a new learner may not have yet: `data` can be null. */
const getOptionalRecord = <Row>(...request: Parameters<typeof get>) =>
  get<Data<Row | null>>(...request)

/** Updates the level in the top bar. */
function showLevel(current_level: number | null | undefined) {
  const user = currentUser()
  if (!user || current_level == null || current_level === user.experience?.current_level) return
  updateCurrentUser(user.id, { experience: { current_level } })
}

let latestRequest = 0

/** Fetches the learner's experience and updates the level in the top bar. */
export async function fetchExperience() {
  const isSameUser = createSameUserCheck()
  const thisRequest = (latestRequest += 1)
  const response = await getOptionalRecord<UserExperience>(
    path`/experience`,
    'Error fetching experience:',
  )
  const isLatest = thisRequest === latestRequest // responses can arrive in another order
  if (isLatest && isSameUser()) showLevel(response.data?.current_level)
  return response
}

/** Updates the level in the top bar after the learner has earned points. */
export const refreshLevel = () => void fetchExperience().catch(() => {}) // `fetchExperience` logs failures

export const fetchTodayCheckinStatus = (options?: { requireFresh: boolean }) =>
  getOptionalRecord<CheckinStatus>(
    path`/checkin/today`,
    'Error checking today status:',
    undefined,
    options,
  )
export const fetchCheckinStreak = () =>
  getOptionalRecord<Figures>(path`/checkin/streak`, 'Error fetching streak info:')
export const fetchUserAchievements = () =>
  getList<Figures>(path`/achievements/user`, 'Error fetching user achievements:')
export const fetchAchievementProgress = () =>
  getOptionalRecord<Figures>(path`/achievements/progress`, 'Error fetching achievement progress:')
export const fetchWalletInfo = () =>
  getOptionalRecord<Figures>(path`/rewards/wallet`, 'Error fetching wallet info:')
