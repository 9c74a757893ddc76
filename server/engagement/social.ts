/*
 * Lets learners follow each other, find other users and compare their progress in a feed, a
 * leaderboard and profiles. Follows are stored as rows with a direction, and the lists, counts and
 * relationship flags are derived from them at each request. XP earnings are the second source:
 * they supply the ranks, the leaderboard and the activities in the feed. Lists with pages go
 * through `respondWithPage`, while the suggestions and the leaderboard are cut to a limit.
 */
import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { courseTables, findCourseOfLesson } from '../courses/courses'
import type { Course } from '../courses/records'
import { type Feature, type Context, Refusal, idFromPath, notFound, signedInUser } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { fileUrl } from '../media'
import type { Row, Store, Table } from '../store'
import { currentStreak } from './checkins'
import { coinBalance } from './coins'
import { type Earning, earnXpOnce, xpEarnings, levelOf, rankUsers, totalXp } from './experience'

/**
 * One direction of a relationship. Two users who follow each other have two rows, each with its
 * own date.
 */
export interface Follow extends Row {
  follower_id: number
  followed_id: number
  created_at: string
}

export const follows = (store: Store): Table<Follow> => store.table('follows')

/**
 * The order of the arguments matters: swapping them asks whether the other user follows back.
 */
const findFollow = (store: Store, follower: number, followed: number) =>
  follows(store).find((row) => row.follower_id === follower && row.followed_id === followed)

/**
 * Following someone twice changes nothing, because the early return skips both the row and the XP.
 * The caller must make sure that the followed user exists and isn't the follower.
 */
export function follow(store: Store, follower: number, followed: number) {
  if (findFollow(store, follower, followed)) return
  const created_at = new Date().toISOString()
  follows(store).insert({ follower_id: follower, followed_id: followed, created_at })
  earnXpOnce(store, follower, 'follow', followed)
}

/** Both functions return the newest rows first. */
const followersOf = (store: Store, userId: number) =>
  follows(store)
    .filter((row) => row.followed_id === userId)
    .toReversed()
const followingOf = (store: Store, userId: number) =>
  follows(store)
    .filter((row) => row.follower_id === userId)
    .toReversed()

function countFollowsAndRank(store: Store, userId: number) {
  const following = followingOf(store, userId)
  const ownXp = totalXp(store, userId)
  // Counts only users with strictly more XP, so equal users share a rank: 90, 50, 50 and 10 XP
  // give the ranks 1, 2, 2 and 4. The percentile is rounded up and is lower for better users: rank
  // 1 of 3 gives 34.
  const rank = 1 + rankUsers(store).filter(({ xp }) => xp > ownXp).length
  return {
    followers_count: followersOf(store, userId).length,
    following_count: following.length,
    mutual_follows_count: following.filter((row) => findFollow(store, row.followed_id, userId))
      .length,
    rank,
    percentile: Math.ceil((rank / users(store).all().length) * 100),
  }
}

/**
 * Passes undefined through. Spreading undefined adds no fields, so a lesson without a course still
 * gets its own fields.
 */
const toCourseFields = (course: Course | undefined) =>
  course && { course_id: course.id, course_name: course.name }

/**
 * The types of activities that appear in the learning feed. Each function returns the details of an activity. Its
 * parameter `of` is described in `Earning`.
 */
const feedData: Record<string, (store: Store, of: number) => object | undefined> = {
  // Returns undefined if the lesson no longer exists. `toFeedEntry` then sends an empty object, so
  // the activity stays in the feed.
  lesson_completion(store, lessonId) {
    const lesson = courseTables(store).lessons.get(lessonId)
    if (!lesson) return
    const course = findCourseOfLesson(store, lesson)
    return { lesson_id: lesson.id, lesson_name: lesson.name, ...toCourseFields(course) }
  },
  course_enrollment: (store, courseId) => toCourseFields(courseTables(store).courses.get(courseId)),
  // Here `of` is a number of days instead of an id, so nothing has to be looked up.
  streak_achievement: (_, streak_days) => ({ streak_days }),
}

/**
 * Expects an earning whose reason is a key of `feedData` and whose user exists. The feed endpoint
 * filters by reason before it calls this.
 */
const toFeedEntry = (store: Store, { id, user_id, reason, of, created_at }: Earning) => ({
  id,
  type: reason,
  user: { id: user_id, name: users(store).get(user_id)!.name },
  data: feedData[reason]!(store, of!) ?? {},
  created_at,
})

/**
 * The lengths in days. Another period yields undefined, which makes `rankUsers` behave as in the
 * calls without a period.
 */
const periods: Record<string, number> = { week: 7, month: 30 }

export const social: Feature = {
  name: 'social',
  routes({ learner }, store) {
    // Each follow refers to two users, so both columns have to be declared.
    users(store).owns(follows(store), 'follower_id')
    users(store).owns(follows(store), 'followed_id')
    const respond = (c: Context, data: unknown, message = '') =>
      c.json({ success: true, message, data })

    /** Responds with one page of the rows, in a field called `name`. */
    const respondWithPage = <T extends Row>(
      c: Context,
      name: string,
      rows: T[],
      toResponse: (row: T) => object,
      rules?: ListRules<T>,
    ) => {
      // Paging comes before the mapping, so the follow lookups in `toResponse` run only for the
      // rows of this page.
      const { data, meta } = paginateRows(c, rows, rules)
      return respond(c, { [name]: { data: data.map(toResponse), ...meta } })
    }

    // The flags describe the relationship from the side of the signed-in user. Without
    // `followed_at` the field is undefined, and JSON leaves it out.
    const toUserResponse = (c: Context, user: User, followed_at?: string) => {
      const ownId = signedInUser(c).id
      const is_following = Boolean(findFollow(store, ownId, user.id))
      const is_follower = Boolean(findFollow(store, user.id, ownId))
      return {
        id: user.id,
        name: user.name,
        avatar: fileUrl(c, user.avatar),
        is_following,
        is_follower,
        is_mutual: is_following && is_follower,
        is_self: user.id === ownId,
        followed_at,
      }
    }
    // `userField` names the column with the other person: `follower_id` in a list of followers,
    // `followed_id` in a list of followed users. The user must still exist, since the result of
    // `get` isn't checked.
    const toFollowedUser =
      (c: Context, userField: 'follower_id' | 'followed_id') => (row: Follow) =>
        toUserResponse(c, users(store).get(row[userField])!, row.created_at)
    const findUser = (c: Context) => {
      const user = users(store).get(idFromPath(c))
      if (!user) throw notFound('Không tìm thấy người dùng')
      return user
    }

    learner.get('/social/stats', (c) => respond(c, countFollowsAndRank(store, signedInUser(c).id)))

    learner.post('/social/follow/:id', (c) => {
      const { id } = findUser(c)
      // `follow` doesn't check this itself. A row with the same user on both sides would put the
      // learner's own activities in their feed.
      if (id === signedInUser(c).id) throw new Refusal(422, 'Bạn không thể theo dõi chính mình')
      follow(store, signedInUser(c).id, id)
      return respond(c, null, 'Đã theo dõi')
    })
    learner.delete('/social/unfollow/:id', (c) => {
      // Succeeds even if there was no such follow, so repeating the request does no harm. The XP
      // earned by following isn't touched here.
      const row = findFollow(store, signedInUser(c).id, idFromPath(c))
      if (row) follows(store).remove(row.id)
      return respond(c, null, 'Đã bỏ theo dõi')
    })

    learner.get('/social/followers', (c) =>
      respondWithPage(
        c,
        'followers',
        followersOf(store, signedInUser(c).id),
        toFollowedUser(c, 'follower_id'),
      ),
    )
    learner.get('/social/following', (c) =>
      respondWithPage(
        c,
        'following',
        followingOf(store, signedInUser(c).id),
        toFollowedUser(c, 'followed_id'),
      ),
    )
    learner.get('/social/mutual-follows', (c) => {
      const { id } = signedInUser(c)
      // Starts from the learner's own follows, so `followed_at` is the day they followed the other
      // user and not the day they were followed back.
      const mutual = followingOf(store, id).filter((row) => findFollow(store, row.followed_id, id))
      return respondWithPage(c, 'mutual_follows', mutual, toFollowedUser(c, 'followed_id'))
    })

    learner.get('/social/search-users', (c) => {
      const searchText = normalizeText(c.req.query('q'))
      // Only a complete email address matches. Otherwise, anybody could find out addresses letter by letter.
      const matchingUsers = users(store).filter(
        ({ is_active, name, email }) =>
          is_active &&
          (normalizeText(name).includes(searchText) || normalizeText(email) === searchText),
      )
      return respondWithPage(c, 'users', matchingUsers, (user) => toUserResponse(c, user), {
        sortable: ['name'],
      })
    })
    learner.get('/social/suggested-users', (c) => {
      const { id } = signedInUser(c)
      // Keeps the order of `rankUsers`. The filter runs before the cut, so users who are left out
      // don't use up the limit.
      const suggested_users = rankUsers(store)
        .filter(({ user }) => user.id !== id && !findFollow(store, id, user.id))
        .slice(0, Number(c.req.query('limit')) || 10)
        .map(({ user }) => toUserResponse(c, user))
      return respond(c, { suggested_users })
    })

    learner.get('/social/feed', (c) => {
      const followed = new Set(followingOf(store, signedInUser(c).id).map((row) => row.followed_id))
      // The check for the reason keeps out earnings without a feed entry, such as `follow`, for
      // which `toFeedEntry` would call a missing function.
      const activities = xpEarnings(store)
        .filter((row) => followed.has(row.user_id) && row.reason in feedData)
        .toSorted((a, b) => b.created_at.localeCompare(a.created_at))
      return respondWithPage(c, 'activities', activities, (row) => toFeedEntry(store, row))
    })

    learner.get('/social/leaderboard', (c) => {
      const { period = 'week', limit } = c.req.query()
      const rows = rankUsers(store, periods[period]).slice(0, Number(limit) || 10)
      const leaderboard = rows.map(({ user: { id, name, avatar }, xp }) => ({
        user: {
          id,
          name,
          avatar: fileUrl(c, avatar),
          streak_days: currentStreak(store, id),
        },
        total_xp: xp,
      }))
      return respond(c, { leaderboard })
    })

    learner.get('/social/user/:id/profile', (c) => {
      const user = findUser(c)
      const total_xp = totalXp(store, user.id)
      // The relationship flags depend on who is asking, while the learning and social statistics
      // belong to the user in the path.
      return respond(c, {
        ...toUserResponse(c, user),
        created_at: user.created_at,
        learning_stats: {
          total_xp,
          current_level: levelOf(store, user.id, total_xp),
          coins: coinBalance(store, user.id),
        },
        social_stats: countFollowsAndRank(store, user.id),
      })
    })
  },
}
