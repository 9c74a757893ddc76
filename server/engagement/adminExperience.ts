/*
 * Lets administrators view and correct points, levels and coins. A total is never overwritten:
 * each change adds a "correction" earning for the difference, so the total remains the result of
 * the user's earnings. Setting or resetting a total also settles achievement rewards at once,
 * whereas adding or removing points only records the correction.
 */
import { users } from '../accounts/accounts'
import { type Feature, type Context, readBody } from '../http'
import { payRewards, coinBalance, setCoins } from './coins'
import {
  readAmount,
  respondWithUserRows,
  toUserSummary,
  userFromPath,
  isBetween,
} from './corrections'
import { earnXp, xpEarnings, levelOf, manualLevels, totalXp } from './experience'

export const adminExperience: Feature = {
  name: 'admin-experience',

  routes({ admin }, store) {
    admin.get('/experience', (c) => {
      // Sorted by time because an entry can carry an earlier time than those stored before it, as
      // when a past check-in is entered. `findLast` then finds the user's latest one.
      const all = xpEarnings(store)
        .all()
        .toSorted((a, b) => a.created_at.localeCompare(b.created_at))
      const rows = users(store)
        .all()
        .map((user) => {
          const total_xp = totalXp(store, user.id)
          return {
            id: user.id,
            user_id: user.id,
            user: toUserSummary(c, user),
            total_xp,
            current_level: levelOf(store, user.id, total_xp),
            coins: coinBalance(store, user.id),
            updated_at: all.findLast((row) => row.user_id === user.id)?.created_at ?? null,
            created_at: user.created_at,
          }
        })
      return respondWithUserRows(c, rows, {
        where: (row, { level, min_xp, max_xp }) =>
          (!level || row.current_level === Number(level)) &&
          isBetween(row.total_xp, min_xp, max_xp),
      })
    })
    function setXp(id: number, xp: number) {
      // Reads the total again on each call, which is why it can run twice. From 40 to 600, the
      // first call adds 560; if the rewards then bring 150, the second adds -150.
      const correct = () => earnXp(store, id, 'correction', { xp: xp - totalXp(store, id) })
      correct()
      // The new total can earn achievements. Pay for them now, because their points mustn't change this total later.
      payRewards(store, id)
      correct()
    }
    // Returns a handler for one direction. Removing 50 points from a user who has 30 records -30.
    const changeXp = (sign: 1 | -1) => async (c: Context) => {
      const { id } = userFromPath(c, store)
      const xp = readAmount(await readBody(c), 'xp_amount', 1)
      // The total can't fall below 0.
      const change = sign > 0 ? xp : -Math.min(xp, totalXp(store, id))
      earnXp(store, id, 'correction', { xp: change })
      return c.json({ message: 'Đã cập nhật' })
    }
    admin.post('/experience/users/:user/add-xp', changeXp(1))
    admin.post('/experience/users/:user/remove-xp', changeXp(-1))
    admin.put('/experience/users/:user', async (c) => {
      const { id } = userFromPath(c, store)
      const body = await readBody(c)
      // Reads all three values before the first change, so an error in one of them leaves the user
      // untouched.
      const xp = readAmount(body, 'total_xp')
      const level = readAmount(body, 'current_level', 1)
      const coins = readAmount(body, 'coins')
      setXp(id, xp)
      // Stores the level together with the total it was set for.
      manualLevels(store).insert({ id, level, xp })
      // Must follow `setXp`, because paying rewards there may add coins, and the administrator's
      // number has to be the final balance.
      setCoins(store, id, coins, String(body.reason ?? ''))
      return c.json({ message: 'Đã cập nhật' })
    })
    admin.post('/experience/users/:user/reset', (c) => {
      const { id } = userFromPath(c, store)
      setXp(id, 0)
      // Drops the level set by hand, so it doesn't outlive the points it was set for.
      manualLevels(store).remove(id)
      return c.json({ message: 'Đã cập nhật' })
    })

    admin.get('/experience/statistics/overview', (c) => {
      // Keeps the id beside the total, because `levelOf` needs both. Without users, the average is
      // 0 / 1 = 0 instead of NaN.
      const totals = users(store)
        .all()
        .map(({ id }) => ({ id, xp: totalXp(store, id) }))
      const total_xp = totals.reduce((sum, { xp }) => sum + xp, 0)
      return c.json({
        total_users: totals.length,
        users_with_xp: totals.filter(({ xp }) => xp > 0).length,
        total_xp,
        highest_level: Math.max(0, ...totals.map(({ id, xp }) => levelOf(store, id, xp))),
        average_xp: total_xp / (totals.length || 1),
      })
    })
  },
}
