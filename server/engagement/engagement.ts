/*
 * Derives levels, streaks, achievements, the coin balance and follower statistics from stored rows
 * of points, check-ins and follows. None of these results is saved, so each request computes them
 * again and they can't drift from the rows. Loading the module also registers a callback that
 * supplies a user's current level to the accounts code. The seed gives the demo learner a short
 * history, and the routes read from the same helpers.
 */
import { addUserDetails, demoAccounts, users } from '../accounts/accounts'
import type { Achievement } from './achievements'
import { type Feature, Refusal, idOf, notFound, userOf } from '../http'
import type { Row, Store, Table } from '../store'

/** Experience points as they were earned; totals and levels follow from them. */
export interface Earning extends Row {
  user_id: number
  xp: number
  created_at: string
}

/**
 * The streak and the achievements read these rows as a set of days, so a repeated day counts once.
 */
export interface Checkin extends Row {
  user_id: number
  /** A local day as "YYYY-MM-DD". */
  date: string
}

/**
 * A one-way link: `follower_id` follows `followed_id`. Two users are mutual followers when a row
 * exists in each direction.
 */
export interface Follow extends Row {
  follower_id: number
  followed_id: number
}

export const earnings = (store: Store): Table<Earning> => store.table('earnings')
export const checkins = (store: Store): Table<Checkin> => store.table('checkins')
export const follows = (store: Store): Table<Follow> => store.table('follows')

const pointsPerLevel = 100
const dayLength = 86_400_000

/**
 * The Swedish locale writes dates as "YYYY-MM-DD". No time zone is given, so the day is that of
 * the server's own zone.
 */
const days = new Intl.DateTimeFormat('sv')
/** A day as "YYYY-MM-DD". */
export const localDay = (time = Date.now()) => days.format(time)

export function totalXp(store: Store, userId: number) {
  const own = earnings(store).filter((row) => row.user_id === userId)
  return own.reduce((sum, row) => sum + row.xp, 0)
}

/**
 * Levels start at 1: 0 to 99 points are level 1, 100 points are level 2 and 260 points are level
 * 3.
 */
const levelOf = (xp: number) => Math.floor(xp / pointsPerLevel) + 1

// Runs when the module loads. The level is computed inside the callback, so it follows the points
// at the time of the call.
addUserDetails((user, store) => ({
  experience: { current_level: levelOf(totalXp(store, user.id)) },
}))

const checkinDays = (store: Store, userId: number) =>
  new Set(
    checkins(store)
      .filter((row) => row.user_id === userId)
      .map((row) => row.date),
  )

/** The run of days that ends today, or yesterday while today's check-in is open. */
function streakOf(days: Set<string>) {
  let streak = 0
  // An open check-in today doesn't break the run. With check-ins on the last three days but not
  // today, counting starts yesterday and gives 3; checking in today makes it 4. If yesterday is
  // missing too, the loop ends at once with 0.
  let time = days.has(localDay()) ? Date.now() : Date.now() - dayLength
  for (; days.has(localDay(time)); time -= dayLength) streak += 1
  return streak
}

function statsOf(store: Store, userId: number) {
  const idsWhere = (test: (row: Follow) => boolean, field: 'follower_id' | 'followed_id') =>
    follows(store)
      .filter(test)
      .map((row) => row[field])
  // A set, because the mutual count below looks up each followed user in it.
  const followers = new Set(idsWhere((row) => row.followed_id === userId, 'follower_id'))
  const following = idsWhere((row) => row.follower_id === userId, 'followed_id')
  const own = totalXp(store, userId)
  const all = users(store).all()
  // Counts the users with strictly more points, so equal totals share a rank: 260, 260 and 100
  // points give the ranks 1, 1 and 3.
  const rank = 1 + all.filter((user) => totalXp(store, user.id) > own).length
  // A lower percentile is better: rank 1 of 40 users is 2.5, rounded up to 3, and rank 40 is 100.
  return {
    followers_count: followers.size,
    following_count: following.length,
    mutual_follows_count: following.filter((id) => followers.has(id)).length,
    rank,
    percentile: Math.ceil((rank / all.length) * 100),
  }
}

export const engagement: Feature = {
  name: 'engagement',

  seed(store) {
    // Relies on the order of `demoAccounts`, with the learner first and the administrator second,
    // and on both accounts being in the store already.
    const [learner, admin] = demoAccounts.map((email) =>
      users(store).find((u) => u.email === email)!,
    )
    for (const [day, xp] of [120, 45, 80, 15].entries()) {
      // `day` starts at 0, so the entries lie one to four days back and today's check-in stays
      // open.
      const time = Date.now() - (day + 1) * dayLength
      earnings(store).insert({ user_id: learner!.id, xp, created_at: new Date(time).toISOString() })
      // Checks in on the three latest of these days, which gives the learner a streak of 3.
      if (day < 3) checkins(store).insert({ user_id: learner!.id, date: localDay(time) })
    }
    follows(store).insert({ follower_id: admin!.id, followed_id: learner!.id })
  },

  routes({ learner }, store) {
    learner.get('/experience', (c) => {
      const total_xp = totalXp(store, userOf(c).id)
      const current_level = levelOf(total_xp)
      // The total at which the next level begins. With 260 points the level is 3, the next begins
      // at 300, 40 points are needed and progress is 60. At exactly 300 the level is 4 and
      // progress is back at 0.
      const next_level_xp = current_level * pointsPerLevel
      const xp_needed_for_next_level = next_level_xp - total_xp
      return c.json({
        data: {
          total_xp,
          current_level,
          level_info: { xp_needed_for_next_level, total_xp, next_level_xp },
          progress_to_next_level: 100 - (xp_needed_for_next_level / pointsPerLevel) * 100,
        },
      })
    })

    learner.get('/checkin/today', (c) => {
      const days = checkinDays(store, userOf(c).id)
      const checked_in = days.has(localDay())
      const current_streak = streakOf(days)
      return c.json({
        data: { can_checkin: !checked_in, checked_in, next_reward_xp: 10, current_streak },
      })
    })
    learner.get('/checkin/streak', (c) =>
      c.json({ data: { current_streak: streakOf(checkinDays(store, userOf(c).id)) } }),
    )

    const progressOf = (userId: number) => {
      // Maps an achievement's type to the value that counts for it. `checkin` is the number of
      // different days, not the streak. Other types fall back to 0 below.
      const reached: Record<string, number> = {
        xp: totalXp(store, userId),
        checkin: checkinDays(store, userId).size,
      }
      return store
        .table<Achievement>('achievements')
        .filter((row) => row.is_active)
        .map((achievement) => ({ ...achievement, current_value: reached[achievement.type] ?? 0 }))
    }
    const isEarned = (row: ReturnType<typeof progressOf>[number]) =>
      row.current_value >= row.requirement_value
    learner.get('/achievements/user', (c) =>
      c.json({ data: progressOf(userOf(c).id).filter(isEarned) }),
    )
    learner.get('/achievements/progress', (c) => {
      const all = progressOf(userOf(c).id)
      return c.json({ data: { earned: all.filter(isEarned).length, total: all.length } })
    })
    learner.get('/rewards/wallet', (c) => {
      // The balance is the sum of the coins of earned achievements, with no stored payments.
      // Inactive achievements are filtered out in `progressOf`, so deactivating one lowers the
      // balance.
      const earned = progressOf(userOf(c).id).filter(isEarned)
      return c.json({ data: { balance: earned.reduce((sum, row) => sum + row.coin_reward, 0) } })
    })

    learner.get('/social/stats', (c) =>
      c.json({ success: true, data: statsOf(store, userOf(c).id) }),
    )
    learner.post('/social/follow/:id', (c) => {
      const link = { follower_id: userOf(c).id, followed_id: idOf(c) }
      // Checked before inserting, so that no link points to a user who doesn't exist.
      if (!users(store).get(link.followed_id)) throw notFound('Không tìm thấy người dùng')
      if (link.followed_id === link.follower_id) {
        throw new Refusal(422, 'Bạn không thể theo dõi chính mình')
      }
      // Following twice succeeds without a second row. `following_count` counts rows, so a
      // duplicate would raise it.
      const isThere = follows(store).find(
        (row) => row.follower_id === link.follower_id && row.followed_id === link.followed_id,
      )
      if (!isThere) follows(store).insert(link)
      return c.json({ success: true, message: 'Đã theo dõi', data: link })
    })
    learner.delete('/social/unfollow/:id', (c) => {
      // Removing a link that isn't there changes nothing and gives the same answer.
      follows(store).removeWhere(
        (row) => row.follower_id === userOf(c).id && row.followed_id === idOf(c),
      )
      return c.json({ success: true, message: 'Đã bỏ theo dõi', data: null })
    })
  },
}
