import { type Data, type PagedResponse, toArray, readRows } from '@/api/responses'
import { type ApiPath, type Query, get, path } from '@/api/request'
import type { SocialAnswer, SocialStats } from '@/session/social'

export interface SocialUser {
  id: number
  name: string
  /** A full address. */
  avatar?: string | null
  is_following: boolean
  is_follower: boolean
  is_mutual: boolean
  is_self: boolean
  followed_at?: string | null
}

export interface SocialProfile extends Omit<SocialUser, 'followed_at'> {
  created_at?: string | null
  learning_stats?: { total_xp: number; current_level: number; coins: number } | null
  social_stats?: SocialStats | null
}

export interface SocialActivity {
  id: number
  /** "lesson_completion", "course_enrollment", "streak_achievement" or one the client does not know yet. */
  type: string
  /** Absent once the account is gone. */
  user?: Pick<SocialUser, 'id' | 'name'> | null
  data?: {
    lesson_name?: string | null
    course_id?: number | null
    course_name?: string | null
    streak_days?: number | null
  } | null
  created_at?: string | null
}

export interface SocialLeaderboardEntry {
  user?: (Pick<SocialUser, 'id' | 'name' | 'avatar'> & { streak_days: number }) | null
  total_xp: number
}

/** An answer that says no. */
class SocialRefusal extends Error {}

/** Opens an answer of the community: a refusal in it is a failure like any other. */
async function ask<T>(address: ApiPath, log: string, query?: Query): Promise<T> {
  const { success, message, data } = await get<SocialAnswer & Data<T>>(address, log, query)
  if (!success) throw new SocialRefusal(message ?? '')
  return data
}

/** What a page says about a failure: the refusal's own words, or the page's. */
export const refusalOr = (failure: unknown, text: string) =>
  (failure instanceof SocialRefusal && failure.message) || text

/** Lists come under a name of their own: some whole, others by the page. */
const askFor = async <T>(name: string, address: ApiPath, log: string, query: Query) =>
  (await ask<Partial<Record<string, T | null>> | null>(address, log, query))?.[name]

const askForList = async <Row>(...request: Parameters<typeof askFor>) =>
  toArray(await askFor<Row[]>(...request))

async function askForPage<Row>(...request: Parameters<typeof askFor>): Promise<PagedResponse<Row>> {
  const page = await askFor<PagedResponse<Row>>(...request)
  return { ...page, data: readRows(page ?? {}) }
}

const tenOf = (page: number) => ({ page, per_page: 10 })

export const fetchLearningFeed = (page: number) =>
  askForPage<SocialActivity>(
    'activities',
    path`/social/feed`,
    'Error fetching learning feed:',
    tenOf(page),
  )

export const fetchSuggestedUsers = (limit = 10) =>
  askForList<SocialUser>(
    'suggested_users',
    path`/social/suggested-users`,
    'Error fetching suggested users:',
    { limit },
  )

export type Period = 'week' | 'month' | 'all'

export const fetchSocialLeaderboard = (period: Period = 'week', limit = 10) =>
  askForList<SocialLeaderboardEntry>(
    'leaderboard',
    path`/social/leaderboard`,
    'Error fetching leaderboard:',
    { period, limit },
  )

export type UserPage = PagedResponse<SocialUser>

export const fetchFollowers = (page: number) =>
  askForPage<SocialUser>(
    'followers',
    path`/social/followers`,
    'Error fetching followers:',
    tenOf(page),
  )
export const fetchFollowing = (page: number) =>
  askForPage<SocialUser>(
    'following',
    path`/social/following`,
    'Error fetching following:',
    tenOf(page),
  )
export const fetchMutualFollows = (page: number) =>
  askForPage<SocialUser>(
    'mutual_follows',
    path`/social/mutual-follows`,
    'Error fetching mutual follows:',
    tenOf(page),
  )
export const searchSocialUsers = (q: string, page: number) =>
  askForPage<SocialUser>('users', path`/social/search-users`, 'Search error:', {
    q,
    ...tenOf(page),
  })

export const fetchSocialProfile = (userId: string) =>
  ask<SocialProfile>(path`/social/user/${userId}/profile`, 'Error fetching user profile:')
