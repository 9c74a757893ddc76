import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { courseTables } from '../courses/courses'
import { type Feature, type Request, Refusal, idFromPath, notFound, signedInUser } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { fileUrl } from '../media'
import type { Row, Store, Table } from '../store'
import { streakOf } from './checkins'
import { coinsOf } from './coins'
import { type Earning, earnOnce, earnings, levelOf, ranking, totalXp, xpByUser } from './experience'

export interface Follow extends Row {
  follower_id: number
  followed_id: number
  created_at: string
}

export const follows = (store: Store): Table<Follow> => store.table('follows')

const between = (store: Store, follower: number, followed: number) =>
  follows(store).find((row) => row.follower_id === follower && row.followed_id === followed)

export function follow(store: Store, follower: number, followed: number) {
  if (between(store, follower, followed)) return
  const created_at = new Date().toISOString()
  follows(store).insert({ follower_id: follower, followed_id: followed, created_at })
  earnOnce(store, follower, 'follow', followed)
}

/** Newest first. */
const followersOf = (store: Store, userId: number) =>
  follows(store)
    .filter((row) => row.followed_id === userId)
    .toReversed()
const followedBy = (store: Store, userId: number) =>
  follows(store)
    .filter((row) => row.follower_id === userId)
    .toReversed()

function statsOf(store: Store, userId: number) {
  const following = followedBy(store, userId)
  const sums = xpByUser(store)
  const own = sums.get(userId) ?? 0
  const rank = 1 + [...sums.values()].filter((xp) => xp > own).length
  return {
    followers_count: followersOf(store, userId).length,
    following_count: following.length,
    mutual_follows_count: following.filter((row) => between(store, row.followed_id, userId)).length,
    rank,
    percentile: Math.ceil((rank / users(store).all().length) * 100),
  }
}

/** The feed is written by what people earned their points with. */
function activityOf(store: Store, { id, user_id, reason, of, created_at }: Earning) {
  const { courses, units, topics, lessons } = courseTables(store)
  const lesson = reason === 'lesson_completion' ? lessons.get(of!) : undefined
  const unit = units.get(topics.get(lesson?.topic_id ?? 0)?.unit_id ?? 0)
  const course = courses.get(reason === 'course_enrollment' ? of! : (unit?.course_id ?? 0))
  return {
    id,
    type: reason,
    user: { id: user_id, name: users(store).get(user_id)!.name },
    data: {
      ...(lesson && { lesson_id: lesson.id, lesson_name: lesson.name }),
      ...(course && { course_id: course.id, course_name: course.name }),
      ...(reason === 'streak_achievement' && { streak_days: of }),
    },
    created_at,
  }
}

const told = new Set(['lesson_completion', 'course_enrollment', 'streak_achievement'])
const periods: Record<string, number> = { week: 7, month: 30 }

export const social: Feature = {
  name: 'social',
  routes({ learner }, store) {
    users(store).owns(follows(store), 'follower_id')
    users(store).owns(follows(store), 'followed_id')
    const answer = (c: Request, data: unknown, message = '') =>
      c.json({ success: true, message, data })

    /** A page of rows under the name that the client reads. */
    const answerPage = <T extends Row>(
      c: Request,
      name: string,
      rows: T[],
      toResponse: (row: T) => object,
      rules?: ListRules<T>,
    ) => {
      const { data, meta } = paginateRows(c, rows, rules)
      return answer(c, { [name]: { data: data.map(toResponse), ...meta } })
    }

    /** A user as the signed-in one sees them. */
    const toResponse = (c: Request, user: User, followed_at?: string) => {
      const own = signedInUser(c).id
      const is_following = Boolean(between(store, own, user.id))
      const is_follower = Boolean(between(store, user.id, own))
      return {
        id: user.id,
        name: user.name,
        avatar: fileUrl(c, user.avatar),
        is_following,
        is_follower,
        is_mutual: is_following && is_follower,
        is_self: user.id === own,
        followed_at,
      }
    }
    const showEnd = (c: Request, end: 'follower_id' | 'followed_id') => (row: Follow) =>
      toResponse(c, users(store).get(row[end])!, row.created_at)
    const found = (c: Request) => {
      const user = users(store).get(idFromPath(c))
      if (!user) throw notFound('Không tìm thấy người dùng')
      return user
    }

    learner.get('/social/stats', (c) => answer(c, statsOf(store, signedInUser(c).id)))

    learner.post('/social/follow/:id', (c) => {
      const { id } = found(c)
      if (id === signedInUser(c).id) throw new Refusal(422, 'Bạn không thể theo dõi chính mình')
      follow(store, signedInUser(c).id, id)
      return answer(c, null, 'Đã theo dõi')
    })
    learner.delete('/social/unfollow/:id', (c) => {
      const row = between(store, signedInUser(c).id, idFromPath(c))
      if (row) follows(store).remove(row.id)
      return answer(c, null, 'Đã bỏ theo dõi')
    })

    learner.get('/social/followers', (c) =>
      answerPage(c, 'followers', followersOf(store, signedInUser(c).id), showEnd(c, 'follower_id')),
    )
    learner.get('/social/following', (c) =>
      answerPage(c, 'following', followedBy(store, signedInUser(c).id), showEnd(c, 'followed_id')),
    )
    learner.get('/social/mutual-follows', (c) => {
      const { id } = signedInUser(c)
      const mutual = followedBy(store, id).filter((row) => between(store, row.followed_id, id))
      return answerPage(c, 'mutual_follows', mutual, showEnd(c, 'followed_id'))
    })

    learner.get('/social/search-users', (c) => {
      const wanted = normalizeText(c.req.query('q')).trim()
      // Who knows an address finds its owner, but nobody finds an address letter by letter.
      const found = users(store).filter(
        ({ is_active, name, email }) =>
          is_active && (normalizeText(name).includes(wanted) || normalizeText(email) === wanted),
      )
      return answerPage(c, 'users', found, (user) => toResponse(c, user), { sortable: ['name'] })
    })
    learner.get('/social/suggested-users', (c) => {
      const { id } = signedInUser(c)
      const suggested_users = ranking(store)
        .filter(({ user }) => user.id !== id && !between(store, id, user.id))
        .slice(0, Number(c.req.query('limit')) || 10)
        .map(({ user }) => toResponse(c, user))
      return answer(c, { suggested_users })
    })

    learner.get('/social/feed', (c) => {
      const followed = new Set(followedBy(store, signedInUser(c).id).map((row) => row.followed_id))
      const activities = earnings(store)
        .filter((row) => followed.has(row.user_id) && told.has(row.reason))
        .toSorted((a, b) => b.created_at.localeCompare(a.created_at))
      return answerPage(c, 'activities', activities, (row) => activityOf(store, row))
    })

    learner.get('/social/leaderboard', (c) => {
      const { period = 'week', limit } = c.req.query()
      const rows = ranking(store, periods[period]).slice(0, Number(limit) || 10)
      const leaderboard = rows.map(({ user: { id, name, avatar }, xp }) => ({
        user: {
          id,
          name,
          avatar: fileUrl(c, avatar),
          streak_days: streakOf(store, id),
        },
        total_xp: xp,
      }))
      return answer(c, { leaderboard })
    })

    learner.get('/social/user/:id/profile', (c) => {
      const user = found(c)
      const total_xp = totalXp(store, user.id)
      return answer(c, {
        ...toResponse(c, user),
        created_at: user.created_at,
        learning_stats: {
          total_xp,
          current_level: levelOf(store, user.id, total_xp),
          coins: coinsOf(store, user.id),
        },
        social_stats: statsOf(store, user.id),
      })
    })
  },
}
