import { registerUserResponseFields, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { addDays, vietnameseDay } from '../days'
import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'

/** The usual points for each activity. 0 means that the points vary. */
const points = {
  lesson_completion: 10,
  course_enrollment: 20,
  follow: 2,
  checkin: 5,
  streak_achievement: 0,
  achievement: 0,
  practice: 0,
  correction: 0,
}

/** Points that a user earned for one activity. Totals, levels and the learning feed are computed from these rows. */
export interface Earning extends Row {
  user_id: number
  xp: number
  reason: keyof typeof points
  /** The id of the lesson, course, user or achievement that the points were earned with, or the length of the streak. */
  of: number | null
  created_at: string
}

export const xpEarnings = (store: Store): Table<Earning> => store.table('earnings')

export const earnXp = (
  store: Store,
  user_id: number,
  reason: Earning['reason'],
  { xp = points[reason], of = null, created_at = new Date().toISOString() }: Partial<Earning> = {},
) => xpEarnings(store).insert({ user_id, xp, reason, of, created_at })

/** Gives the points only once, although a user can repeat the activity, such as following the same person. */
export function earnXpOnce(
  store: Store,
  userId: number,
  reason: Earning['reason'],
  of: number,
  fields: Partial<Earning> = {},
) {
  const isEarned = (row: Earning) =>
    row.user_id === userId && row.reason === reason && row.of === of
  if (xpEarnings(store).find(isEarned)) return
  return earnXp(store, userId, reason, { ...fields, of })
}

function sumXpByUser(earnings: Earning[]) {
  const sums = new Map<number, number>()
  for (const { user_id, xp } of earnings) sums.set(user_id, (sums.get(user_id) ?? 0) + xp)
  return sums
}

export const totalXp = (store: Store, userId: number) =>
  xpEarnings(store)
    .filter((row) => row.user_id === userId)
    .reduce((sum, row) => sum + row.xp, 0)

const pointsPerLevel = 100

/**
 * A level that an administrator set. The row's id is the user's id. The level applies until the user's points change.
 */
interface AdminLevel extends Row {
  level: number
  xp: number
}
export const manualLevels = (store: Store): Table<AdminLevel> => store.table('set_levels')

/** Computes the level from the points, unless an administrator has set one. */
export function levelOf(store: Store, userId: number, xp = totalXp(store, userId)) {
  const adminLevel = manualLevels(store).get(userId)
  return adminLevel?.xp === xp ? adminLevel.level : Math.max(0, Math.floor(xp / pointsPerLevel)) + 1
}

registerUserResponseFields((user, store) => ({
  experience: { current_level: levelOf(store, user.id) },
}))

/**
 * Sorts the active users by their points in the last `lastDays` days, including today. Without `lastDays`,
 * all points count.
 */
export function rankUsers(store: Store, lastDays = Infinity): { user: User; xp: number }[] {
  const earnings = xpEarnings(store).all()
  const firstDay = lastDays < Infinity ? addDays(vietnameseDay(), 1 - lastDays) : ''
  const totals = sumXpByUser(earnings)
  // An administrator can remove points that are older than the period. So only the total contains removals, and it
  // limits the points of the period.
  const gains = sumXpByUser(
    earnings.filter(
      ({ xp, created_at }) => xp > 0 && (!firstDay || vietnameseDay(created_at) >= firstDay),
    ),
  )
  return users(store)
    .filter((user) => user.is_active && gains.has(user.id))
    .map((user) => ({ user, xp: Math.min(gains.get(user.id)!, totals.get(user.id)!) }))
    .filter(({ xp }) => xp > 0)
    .toSorted((a, b) => b.xp - a.xp)
}

const timeframes: Record<string, number> = { daily: 1, weekly: 7, monthly: 30 }

export const experience: Feature = {
  name: 'experience',
  routes({ learner }, store) {
    users(store).owns(xpEarnings(store), 'user_id')
    learner.get('/experience', (c) => {
      const total_xp = totalXp(store, signedInUser(c).id)
      const current_level = levelOf(store, signedInUser(c).id, total_xp)
      // Count only the points in this level. If an administrator set the level, the total may not match the level.
      const xpInLevel = total_xp - (current_level - 1) * pointsPerLevel
      const levelProgress = Math.min(Math.max(0, xpInLevel), pointsPerLevel)
      return c.json({
        data: {
          total_xp,
          current_level,
          level_info: {
            xp_needed_for_next_level: pointsPerLevel - levelProgress,
            total_xp: levelProgress,
            next_level_xp: pointsPerLevel,
          },
          progress_to_next_level: (levelProgress / pointsPerLevel) * 100,
        },
      })
    })

    learner.get('/experience/leaderboard', (c) => {
      const rows = rankUsers(store, timeframes[c.req.query('timeframe') ?? ''])
      const data = rows.slice(0, 20).map(({ user: { id, name, avatar }, xp }) => {
        const total_xp = totalXp(store, id)
        return { id, name, avatar, level: levelOf(store, id, total_xp), total_xp, xp }
      })
      return c.json({ data })
    })
  },
}
