import { type Data, type PagedResponse, toArray, readRows } from '@/api/responses'
import { type ApiPath, type Query, get, path } from '@/api/request'
import type { SocialResponse, SocialStats } from '@/session/social'

export interface SocialUser {
  id: number
  name: string
  /** A full URL. */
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
  /** "lesson_completion", "course_enrollment", "streak_achievement" or a type that was added later. */
  type: string
  /** Missing if the user has deleted their account. */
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

/** The error for a response with `success: false`. */
class SocialRefusal extends Error {}

/** Returns the response's data, or throws a `SocialRefusal`. */
async function fetchSocialData<T>(address: ApiPath, log: string, query?: Query): Promise<T> {
  const { success, message, data } = await get<SocialResponse & Data<T>>(address, log, query)
  if (!success) throw new SocialRefusal(message ?? '')
  return data
}

/** Returns the server's message if the server refused the request, otherwise `fallback`. */
export const getErrorMessage = (failure: unknown, fallback: string) =>
  (failure instanceof SocialRefusal && failure.message) || fallback

/** Returns one field of the response's data. Each endpoint has its own field name for its list. */
const fetchSocialField = async <T>(field: string, address: ApiPath, log: string, query: Query) =>
  (await fetchSocialData<Partial<Record<string, T | null>> | null>(address, log, query))?.[field]

const fetchSocialList = async <Row>(...request: Parameters<typeof fetchSocialField>) =>
  toArray(await fetchSocialField<Row[]>(...request))

async function fetchSocialPage<Row>(
  ...request: Parameters<typeof fetchSocialField>
): Promise<PagedResponse<Row>> {
  const page = await fetchSocialField<PagedResponse<Row>>(...request)
  return { ...page, data: readRows(page ?? {}) }
}

const toPageQuery = (page: number) => ({ page, per_page: 10 })

export const fetchLearningFeed = (page: number) =>
  fetchSocialPage<SocialActivity>(
    'activities',
    path`/social/feed`,
    'Error fetching learning feed:',
    toPageQuery(page),
  )

export const fetchSuggestedUsers = (limit = 10) =>
  fetchSocialList<SocialUser>(
    'suggested_users',
    path`/social/suggested-users`,
    'Error fetching suggested users:',
    { limit },
  )

export type Period = 'week' | 'month' | 'all'

export const fetchSocialLeaderboard = (period: Period = 'week', limit = 10) =>
  fetchSocialList<SocialLeaderboardEntry>(
    'leaderboard',
    path`/social/leaderboard`,
    'Error fetching leaderboard:',
    { period, limit },
  )

export type UserPage = PagedResponse<SocialUser>

export const fetchFollowers = (page: number) =>
  fetchSocialPage<SocialUser>(
    'followers',
    path`/social/followers`,
    'Error fetching followers:',
    toPageQuery(page),
  )
export const fetchFollowing = (page: number) =>
  fetchSocialPage<SocialUser>(
    'following',
    path`/social/following`,
    'Error fetching following:',
    toPageQuery(page),
  )
export const fetchMutualFollows = (page: number) =>
  fetchSocialPage<SocialUser>(
    'mutual_follows',
    path`/social/mutual-follows`,
    'Error fetching mutual follows:',
    toPageQuery(page),
  )
export const searchSocialUsers = (q: string, page: number) =>
  fetchSocialPage<SocialUser>('users', path`/social/search-users`, 'Search error:', {
    q,
    ...toPageQuery(page),
  })

export const fetchSocialProfile = (userId: string) =>
  fetchSocialData<SocialProfile>(
    path`/social/user/${userId}/profile`,
    'Error fetching user profile:',
  )
