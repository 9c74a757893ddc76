import type { Data, PagedAnswer } from '@/api/answers'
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
  created_at: string
  learning_stats?: { total_xp: number; current_level: number; coins: number } | null
  social_stats: SocialStats
}

export interface SocialActivity {
  id: number
  /** "lesson_completion", "course_enrollment", "streak_achievement" or one the client does not know yet. */
  type: string
  user: Pick<SocialUser, 'id' | 'name'>
  data: {
    lesson_id?: number | null
    lesson_name?: string | null
    course_id?: number | null
    course_name?: string | null
    streak_days?: number | null
  }
  created_at: string
}

export interface SocialLeaderboardEntry {
  user: Pick<SocialUser, 'id' | 'name' | 'avatar'> & { streak_days: number }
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

/** Lists come under a name of their own. */
const askFor = async <T>(name: string, address: ApiPath, log: string, query: Query): Promise<T> =>
  (await ask<Record<string, T>>(address, log, query))[name]!

const tenOf = (page: number) => ({ page, per_page: 10 })

export const fetchLearningFeed = (page: number) =>
  askFor<PagedAnswer<SocialActivity>>(
    'activities',
    path`/social/feed`,
    'Error fetching learning feed:',
    tenOf(page),
  )

export const fetchSuggestedUsers = (limit = 10) =>
  askFor<SocialUser[]>(
    'suggested_users',
    path`/social/suggested-users`,
    'Error fetching suggested users:',
    { limit },
  )

export type Period = 'week' | 'month' | 'all'

export const fetchSocialLeaderboard = (period: Period = 'week', limit = 10) =>
  askFor<SocialLeaderboardEntry[]>(
    'leaderboard',
    path`/social/leaderboard`,
    'Error fetching leaderboard:',
    { period, limit },
  )

export type UserPage = PagedAnswer<SocialUser>

export const fetchFollowers = (page: number) =>
  askFor<UserPage>('followers', path`/social/followers`, 'Error fetching followers:', tenOf(page))
export const fetchFollowing = (page: number) =>
  askFor<UserPage>('following', path`/social/following`, 'Error fetching following:', tenOf(page))
export const fetchMutualFollows = (page: number) =>
  askFor<UserPage>(
    'mutual_follows',
    path`/social/mutual-follows`,
    'Error fetching mutual follows:',
    tenOf(page),
  )
export const searchSocialUsers = (q: string, page: number) =>
  askFor<UserPage>('users', path`/social/search-users`, 'Search error:', { q, ...tenOf(page) })

export const fetchSocialProfile = (userId: string) =>
  ask<SocialProfile>(path`/social/user/${userId}/profile`, 'Error fetching user profile:')
