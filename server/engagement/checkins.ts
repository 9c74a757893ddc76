import { users } from '../accounts/accounts'
import { progresses } from '../courses/courses'
import { addDays, localDay, parseLocalTime } from '../days'
import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { earn } from './experience'

export interface Checkin extends Row {
  user_id: number
  /** As "YYYY-MM-DD". */
  date: string
  created_at: string
}

export const checkins = (store: Store): Table<Checkin> => store.table('checkins')

export const checkinDays = (store: Store, userId: number) =>
  new Set(
    checkins(store)
      .filter((row) => row.user_id === userId)
      .map((row) => row.date),
  )

/** The run of days that ends on a day. */
export function runUntil(days: Set<string>, last: string) {
  let run = 0
  for (let day = last; days.has(day); day = addDays(day, -1)) run += 1
  return run
}

/** The day on which an administrator ended a streak. The row has the user's id. */
interface StreakReset extends Row {
  date: string
}
export const streakResets = (store: Store): Table<StreakReset> => store.table('streak_resets')

/** The days with a check-in or a lesson. */
export function activeDays(store: Store, userId: number) {
  const times = progresses(store)
    .filter((row) => row.user_id === userId)
    .flatMap((row) => [row.started_at, row.completed_at ?? [], row.last_accessed_at].flat())
  return new Set([...checkinDays(store, userId), ...times.map(localDay)])
}

/** The days that count for the streak: those after its last reset. */
export function streakDays(store: Store, userId: number) {
  const since = streakResets(store).get(userId)?.date ?? ''
  return new Set([...activeDays(store, userId)].filter((day) => day > since))
}

/** It lasts over today while nothing has been done yet. */
export function streakOf(store: Store, userId: number) {
  const days = streakDays(store, userId)
  const today = localDay()
  return runUntil(days, days.has(today) ? today : addDays(today, -1))
}

export const longestRun = (days: Set<string>) =>
  Math.max(0, ...[...days].map((day) => runUntil(days, day)))

const dailyXp = 5
/** What a streak brings on top on the day that completes it. */
function milestoneXp(streak: number) {
  if (streak === 3) return 15
  if (streak === 7) return 30
  return streak > 0 && streak % 7 === 0 ? 50 : 0
}

/**
 * Enters a check-in with all that it brings, today's or one of a day that has passed. Where the points are
 * given, it brings these and no others.
 */
export function checkIn(store: Store, userId: number, date = localDay(), given?: number) {
  const isToday = date === localDay()
  const created_at = (isToday ? new Date() : parseLocalTime(`${date}T12:00`)).toISOString()
  checkins(store).insert({ user_id: userId, date, created_at })
  earn(store, userId, 'checkin', { xp: given ?? dailyXp, created_at })
  const streak = runUntil(streakDays(store, userId), date)
  const xp = given === undefined ? milestoneXp(streak) : 0
  if (xp) earn(store, userId, 'streak_achievement', { xp, of: streak, created_at })
}

export const checkinFeature: Feature = {
  name: 'checkins',
  routes({ learner }, store) {
    users(store).owns(checkins(store), 'user_id')
    learner.get('/checkin/today', (c) => {
      const { id } = signedInUser(c)
      const checked_in = checkinDays(store, id).has(localDay())
      const current_streak = streakOf(store, id)
      const before = runUntil(streakDays(store, id), addDays(localDay(), -1))
      const next_reward_xp = dailyXp + milestoneXp(before + 1)
      return c.json({
        data: { can_checkin: !checked_in, checked_in, next_reward_xp, current_streak },
      })
    })
    learner.get('/checkin/streak', (c) =>
      c.json({ data: { current_streak: streakOf(store, signedInUser(c).id) } }),
    )
    learner.get('/checkin/stats', (c) => {
      const days = checkinDays(store, signedInUser(c).id)
      return c.json({
        data: {
          current_streak: streakOf(store, signedInUser(c).id),
          longest_streak: longestRun(activeDays(store, signedInUser(c).id)),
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
      const success = !checkinDays(store, id).has(localDay())
      if (success) checkIn(store, id)
      const message = success ? 'Điểm danh thành công!' : 'Hôm nay bạn đã điểm danh rồi'
      const current_streak = streakOf(store, id)
      return c.json({ success, message, data: { current_streak } })
    })
  },
}
