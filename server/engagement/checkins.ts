import { users } from '../accounts/accounts'
import { studyLog } from '../courses/courses'
import { addDays, vietnameseDay, parseVietnameseTime } from '../days'
import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { type Earning, earnXp, totalXp, xpEarnings } from './experience'

export interface Checkin extends Row {
  user_id: number
  /** As "YYYY-MM-DD". */
  date: string
  /** Missing in older databases. */
  created_at?: string
}

export const checkins = (store: Store): Table<Checkin> => store.table('checkins')

export const checkinDays = (store: Store, userId: number) =>
  new Set(
    checkins(store)
      .filter((row) => row.user_id === userId)
      .map((row) => row.date),
  )

/** Returns how long the streak was on each of these days. */
export function streakLengths(days: Set<string>) {
  const lengths = new Map<string, number>()
  for (const day of [...days].toSorted()) {
    lengths.set(day, 1 + (lengths.get(addDays(day, -1)) ?? 0))
  }
  return lengths
}

/** Counts the consecutive days up to and including the day `last`. */
const streakUntil = (days: Set<string>, last: string) => streakLengths(days).get(last) ?? 0

/** The time at which an administrator reset a user's streak. The row's id is the user's id. */
interface StreakReset extends Row {
  date: string
}
export const streakResets = (store: Store): Table<StreakReset> => store.table('streak_resets')

/** Returns the days on which the user checked in or opened a lesson. */
export function activeDays(store: Store, userId: number, since = '') {
  return new Set([
    ...checkins(store)
      .filter((row) => row.user_id === userId && (row.created_at ?? row.date) > since)
      .map((row) => row.date),
    ...studyLog(store)
      .filter((row) => row.user_id === userId && row.created_at > since)
      .map((row) => vietnameseDay(row.created_at)),
  ])
}

/** Returns the days that count for the current streak: the days with activity after the last reset. */
export const streakDays = (store: Store, userId: number) =>
  activeDays(store, userId, streakResets(store).get(userId)?.date)

/** Returns the length of the current streak. A day without activity ends the streak only when the day is over. */
export function currentStreak(store: Store, userId: number) {
  const days = streakDays(store, userId)
  const today = vietnameseDay()
  return streakUntil(days, days.has(today) ? today : addDays(today, -1))
}

export const longestStreak = (days: Set<string>) => Math.max(0, ...streakLengths(days).values())

const dailyXp = 5
/** Returns the extra points for the day on which a streak reaches this length. */
function milestoneXp(streak: number) {
  if (streak === 3) return 15
  if (streak === 7) return 30
  return streak > 0 && streak % 7 === 0 ? 50 : 0
}

/**
 * Stores a check-in and gives the user the points for it. An administrator can also enter a past day, and choose the
 * points with `fixedXp`.
 */
export function checkIn(store: Store, userId: number, date = vietnameseDay(), fixedXp?: number) {
  const isToday = date === vietnameseDay()
  const created_at = (isToday ? new Date() : parseVietnameseTime(`${date}T12:00`)).toISOString()
  checkins(store).insert({ user_id: userId, date, created_at })
  earnXp(store, userId, 'checkin', { xp: fixedXp ?? dailyXp, created_at })
  const streak = streakUntil(streakDays(store, userId), date)
  const xp = fixedXp === undefined ? milestoneXp(streak) : 0
  if (xp) earnXp(store, userId, 'streak_achievement', { xp, of: streak, created_at })
}

/** Tells whether the points were given for this check-in. */
export const isEarnedBy =
  (checkin: Checkin) =>
  ({ user_id, created_at, reason }: Earning) =>
    user_id === checkin.user_id &&
    created_at === checkin.created_at &&
    (reason === 'checkin' || reason === 'streak_achievement')

export const checkinFeature: Feature = {
  name: 'checkins',
  routes({ learner }, store) {
    users(store).owns(checkins(store), 'user_id')
    checkins(store).onRemove((checkin) => {
      xpEarnings(store).removeWhere(isEarnedBy(checkin))
      // An administrator can have removed these points before. The total can't fall below 0.
      const total = totalXp(store, checkin.user_id)
      if (total < 0) earnXp(store, checkin.user_id, 'correction', { xp: -total })
    })
    learner.get('/checkin/today', (c) => {
      const { id } = signedInUser(c)
      const checked_in = checkinDays(store, id).has(vietnameseDay())
      const current_streak = currentStreak(store, id)
      const streakUntilYesterday = streakUntil(streakDays(store, id), addDays(vietnameseDay(), -1))
      const next_reward_xp = dailyXp + milestoneXp(streakUntilYesterday + 1)
      return c.json({
        data: { can_checkin: !checked_in, checked_in, next_reward_xp, current_streak },
      })
    })
    learner.get('/checkin/streak', (c) =>
      c.json({ data: { current_streak: currentStreak(store, signedInUser(c).id) } }),
    )
    learner.get('/checkin/stats', (c) => {
      const days = checkinDays(store, signedInUser(c).id)
      return c.json({
        data: {
          current_streak: currentStreak(store, signedInUser(c).id),
          longest_streak: longestStreak(activeDays(store, signedInUser(c).id)),
          total_checkins: days.size,
        },
      })
    })
    learner.get('/checkin/calendar', (c) => {
      const { year, month = '' } = c.req.query()
      const start = `${year}-${month.padStart(2, '0')}-`
      const days = [...checkinDays(store, signedInUser(c).id)]
      return c.json({ data: days.filter((day) => day.startsWith(start)).toSorted() })
    })

    learner.post('/checkin', (c) => {
      const { id } = signedInUser(c)
      const success = !checkinDays(store, id).has(vietnameseDay())
      if (success) checkIn(store, id)
      const message = success ? 'Điểm danh thành công!' : 'Hôm nay bạn đã điểm danh rồi'
      const current_streak = currentStreak(store, id)
      return c.json({ success, message, data: { current_streak } })
    })
  },
}
