import { addUserDetails, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { addDays, localDay } from '../days'
import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'

/** What brings points, and how many where that is fixed. */
const points = {
  lesson_completion: 10,
  course_enrollment: 20,
  follow: 2,
  checkin: 5,
  streak_achievement: 0,
  practice: 0,
  correction: 0,
}

/** Experience points as they were earned; totals, levels and the learning feed follow from them. */
export interface Earning extends Row {
  user_id: number
  xp: number
  reason: keyof typeof points
  /** The lesson, the course or the user it was earned with, or the length of a streak. */
  of: number | null
  created_at: string
}

export const earnings = (store: Store): Table<Earning> => store.table('earnings')

export const earn = (
  store: Store,
  user_id: number,
  reason: Earning['reason'],
  { xp = points[reason], of = null, created_at = new Date().toISOString() }: Partial<Earning> = {},
) => earnings(store).insert({ user_id, xp, reason, of, created_at })

/** For what can be undone and done again. */
export function earnOnce(store: Store, userId: number, reason: Earning['reason'], of: number) {
  const isEarned = (row: Earning) =>
    row.user_id === userId && row.reason === reason && row.of === of
  if (!earnings(store).find(isEarned)) earn(store, userId, reason, { of })
}

/** The points of each user who has some, since a day or altogether. */
export function xpByUser(store: Store, since = '') {
  const sums = new Map<number, number>()
  for (const { user_id, xp, created_at } of earnings(store).all()) {
    if (!since || localDay(created_at) >= since) sums.set(user_id, (sums.get(user_id) ?? 0) + xp)
  }
  return sums
}

export const totalXp = (store: Store, userId: number) =>
  earnings(store)
    .filter((row) => row.user_id === userId)
    .reduce((sum, row) => sum + row.xp, 0)

const pointsPerLevel = 100

/** A level set by hand. The row has the user's id, and holds as long as the points stay what they were. */
interface SetLevel extends Row {
  level: number
  xp: number
}
export const setLevels = (store: Store): Table<SetLevel> => store.table('set_levels')

/** The level follows from the points. */
export function levelOf(store: Store, userId: number, xp = totalXp(store, userId)) {
  const set = setLevels(store).get(userId)
  return set?.xp === xp ? set.level : Math.max(0, Math.floor(xp / pointsPerLevel)) + 1
}

addUserDetails((user, store) => ({
  experience: { current_level: levelOf(store, user.id) },
}))

/** The active users with the most points of the last days, today included; of all time without a number. */
export function ranking(store: Store, lastDays?: number): { user: User; xp: number }[] {
  const sums = xpByUser(store, lastDays ? addDays(localDay(), 1 - lastDays) : '')
  return users(store)
    .filter((user) => user.is_active && sums.has(user.id))
    .map((user) => ({ user, xp: sums.get(user.id)! }))
    .toSorted((a, b) => b.xp - a.xp)
}

const timeframes: Record<string, number> = { daily: 1, weekly: 7, monthly: 30 }

export const experience: Feature = {
  name: 'experience',
  routes({ learner }, store) {
    users(store).owns(earnings(store), 'user_id')
    learner.get('/experience', (c) => {
      const total_xp = totalXp(store, signedInUser(c).id)
      const current_level = levelOf(store, signedInUser(c).id, total_xp)
      // Counted from where the level began, as the percentage is. A level set by hand may fit no points.
      const beyond = total_xp - (current_level - 1) * pointsPerLevel
      const reached = Math.min(Math.max(0, beyond), pointsPerLevel)
      return c.json({
        data: {
          total_xp,
          current_level,
          level_info: {
            xp_needed_for_next_level: pointsPerLevel - reached,
            total_xp: reached,
            next_level_xp: pointsPerLevel,
          },
          progress_to_next_level: (reached / pointsPerLevel) * 100,
        },
      })
    })

    learner.get('/experience/leaderboard', (c) => {
      const totals = xpByUser(store)
      const rows = ranking(store, timeframes[c.req.query('timeframe') ?? ''])
      const data = rows.slice(0, 20).map(({ user: { id, name, avatar }, xp }) => {
        const total_xp = totals.get(id)!
        return { id, name, avatar, level: levelOf(store, id, total_xp), total_xp, xp }
      })
      return c.json({ data })
    })
  },
}
