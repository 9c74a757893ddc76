/*
 * Lets administrators list, add and delete check-ins, rank and reset streaks, and read totals.
 * Streaks aren't stored: they are worked out from the days with activity, and a reset only stores
 * a time before which activity stops counting. Points are separate earnings tied to a check-in by
 * user and time, so the lists add them up, and a deletion relies on the removal handler registered
 * in `checkinFeature` to take them back.
 */
import { users } from '../accounts/accounts'
import { addDays, vietnameseDay } from '../days'
import {
  type Feature,
  type Context,
  readBody,
  idFromPath,
  invalidFieldsError,
  notFound,
} from '../http'
import {
  type Checkin,
  activeDays,
  checkIn,
  checkinDays,
  checkins,
  longestStreak,
  streakLengths,
  streakDays,
  currentStreak,
  isEarnedBy,
  streakResets,
} from './checkins'
import {
  readAmount,
  respondWithUserRows,
  toUserSummary,
  userFromPath,
  isBetween,
} from './corrections'
import { xpEarnings } from './experience'

export const adminCheckins: Feature = {
  name: 'admin-checkins',

  routes({ admin }, store) {
    /** Reads the data of each user only once: there can be tens of thousands of check-ins. */
    function toCheckinResponses(c: Context, rows: Checkin[]) {
      // `streaks` maps each day since the user's last reset to the streak's length on that day, so
      // one pass serves all of the user's rows.
      const readUser = (id: number) => ({
        user: toUserSummary(c, users(store).get(id)),
        streaks: streakLengths(streakDays(store, id)),
        earnings: xpEarnings(store).filter((row) => row.user_id === id),
      })
      const userIds = new Set(rows.map((row) => row.user_id))
      const dataByUser = new Map([...userIds].map((id) => [id, readUser(id)]))
      // A check-in from before the last reset isn't in `streaks` and shows 0. The points include a
      // milestone reached that day: a third day in a row shows 5 + 15 = 20.
      return rows.map((row) => {
        const { user, streaks, earnings } = dataByUser.get(row.user_id)!
        return {
          id: row.id,
          user_id: row.user_id,
          user,
          checkin_date: row.date,
          current_streak: streaks.get(row.date) ?? 0,
          xp_earned: earnings.filter(isEarnedBy(row)).reduce((sum, { xp }) => sum + xp, 0),
          created_at: row.created_at,
        }
      })
    }
    admin.get('/checkins', (c) =>
      respondWithUserRows(c, toCheckinResponses(c, checkins(store).all()), {
        // Dates as YYYY-MM-DD sort as text in calendar order. An empty `end_date` must also fall
        // back to "9999", because every date sorts after an empty text and the list would be
        // empty.
        where: (row, { start_date, end_date, min_streak, max_streak }) =>
          row.checkin_date >= (start_date ?? '') &&
          row.checkin_date <= (end_date || '9999') &&
          isBetween(row.current_streak, min_streak, max_streak),
      }),
    )
    admin.get('/checkins/today', (c) => {
      const today = checkins(store).filter(({ date }) => date === vietnameseDay())
      return respondWithUserRows(c, toCheckinResponses(c, today.toReversed()))
    })
    admin.get('/checkins/top-streaks', (c) => {
      // Streaks of 0 are dropped before the cut, so they don't use up the limit. A limit that is
      // missing, 0 or not a number becomes 20.
      const streaks = users(store)
        .all()
        .map((user) => ({ user, current_streak: currentStreak(store, user.id) }))
        .filter(({ current_streak }) => current_streak > 0)
        .toSorted((a, b) => b.current_streak - a.current_streak)
        .slice(0, Number(c.req.query('limit')) || 20)
      const data = streaks.map(({ user, current_streak }) => ({
        user_id: user.id,
        user: toUserSummary(c, user),
        current_streak,
        // Lessons count for a streak, too, so a user may never have checked in.
        last_checkin_date: [...streakDays(store, user.id)].toSorted().at(-1),
      }))
      return c.json({ data })
    })
    admin.post('/checkins', async (c) => {
      const body = await readBody(c)
      const user = users(store).get(Number(body.user_id))
      if (!user) throw invalidFieldsError({ user_id: ['Không tìm thấy người dùng'] })
      const date = String(body.checkin_date)
      // The shape is tested first because the comparison after it is a text comparison, which
      // orders dates correctly only in this form. A missing date becomes the text "undefined" and
      // fails here.
      if (!/^\d{4}-\d{2}-\d{2}$/.test(date) || date > addDays(vietnameseDay(), 1)) {
        throw invalidFieldsError({ checkin_date: ['Ngày không hợp lệ'] })
      }
      // `checkIn` inserts without looking for an existing row, so this test is what keeps a user
      // to one check-in a day.
      if (checkinDays(store, user.id).has(date)) {
        throw invalidFieldsError({ checkin_date: ['Người dùng đã checkin ngày này'] })
      }
      // A fixed number of points, even 0, replaces the daily 5 and also rules out the extra points
      // for a milestone.
      checkIn(store, user.id, date, readAmount(body, 'xp_earned'))
      return c.json({ message: 'Đã tạo' }, 201)
    })
    admin.delete('/checkins/:id', (c) => {
      if (!checkins(store).remove(idFromPath(c))) throw notFound()
      return c.json({ message: 'Đã xóa' })
    })
    admin.post('/checkins/users/:user/reset-streak', (c) => {
      const { id } = userFromPath(c, store)
      // Uses the user's id as the row's id, because `streakDays` looks the reset up by user. The
      // full time is stored so that activity later on the same day can start a new streak.
      streakResets(store).insert({ id, date: new Date().toISOString() })
      return c.json({ message: 'Đã đặt lại' })
    })

    admin.get('/checkins/statistics/overview', (c) => {
      const all = checkins(store).all()
      // Uses `activeDays` without a reset time, so resetting a streak doesn't lower this record.
      // Only users with at least one check-in are considered.
      const streaks = [...new Set(all.map((row) => row.user_id))].map((id) =>
        longestStreak(activeDays(store, id)),
      )
      return c.json({
        total_checkins: all.length,
        today_checkins: all.filter(({ date }) => date === vietnameseDay()).length,
        longest_streak: Math.max(0, ...streaks),
      })
    })
  },
}
