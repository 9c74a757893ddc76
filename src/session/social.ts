import type { Data } from '@/api/responses'
import { del, get, path, post, recoverLostResponse, ignoreNotFound } from '@/api/request'

export interface SocialStats {
  followers_count: number
  following_count: number
  /** Number of users who follow the learner and whom the learner follows. */
  mutual_follows_count: number
  rank?: number | null
  /** The learner's rank as a percentage: 5 means among the top 5% of all users. */
  percentile?: number | null
}

/**
 * A response of the social API. If the server refuses a request, the status can still be 200, but
 * `success` is false.
 */
export interface SocialResponse {
  success: boolean
  message?: string | null
}

export const fetchSocialStats = (options: { requireFresh: boolean }) =>
  get<SocialResponse & Data<SocialStats>>(
    path`/social/stats`,
    'Error fetching social stats:',
    undefined,
    options,
  )

async function isFollowed(userId: number) {
  const address = path`/social/user/${userId}/profile`
  const { data } = await get<Data<{ is_following: boolean }>>(address, null, undefined, {
    requireFresh: true,
  })
  return data.is_following
}

const succeeded: SocialResponse = { success: true }

export const followUser = (userId: number) =>
  post<SocialResponse>(path`/social/follow/${userId}`, null).catch(
    recoverLostResponse(async () => (await isFollowed(userId)) && succeeded),
  )
export const unfollowUser = (userId: number) =>
  del<SocialResponse>(path`/social/unfollow/${userId}`, null)
    .catch(ignoreNotFound(succeeded))
    .catch(recoverLostResponse(async () => !(await isFollowed(userId)) && succeeded))
