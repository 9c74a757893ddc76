/*
 * Shows administrators the users' coins and transactions, and lets them change balances. Wallet
 * figures are worked out from the transactions and `coinBalance` on each request. Changes for one
 * user and for many share `changeCoins`, which completes its checks before it writes, while a
 * wallet reset goes straight to `setCoins`. In each case `setCoins` receives the new balance, not
 * the difference.
 */
import { users } from '../accounts/accounts'
import { vietnameseDay } from '../days'
import { type Body, type Feature, type Context, readBody, invalidFieldsError } from '../http'
import { coinTransactions, coinBalance, setCoins } from './coins'
import {
  readAmount,
  respondWithUserRows,
  toUserSummary,
  userFromPath,
  isBetween,
} from './corrections'

export const adminCoins: Feature = {
  name: 'admin-coins',

  routes({ admin }, store) {
    admin.get('/coins/wallets', (c) => {
      const rows = users(store)
        .all()
        .map((user) => {
          const coins = coinBalance(store, user.id)
          const ownTransactions = coinTransactions(store).filter((row) => row.user_id === user.id)
          // Adds up one direction only, as a positive number. Amounts of 50, -20 and 10 give
          // sum(1) = 60 and sum(-1) = 20.
          const sum = (sign: 1 | -1) =>
            ownTransactions.reduce((total, { amount }) => total + Math.max(0, sign * amount), 0)
          return {
            id: user.id,
            user_id: user.id,
            user: toUserSummary(c, user),
            coins,
            total_earned: sum(1),
            total_spent: sum(-1),
            updated_at: ownTransactions.at(-1)?.created_at ?? null,
            created_at: user.created_at,
          }
        })
      // The range applies to the balance, not to the sums earned or spent.
      return respondWithUserRows(c, rows, {
        where: ({ coins }, { min_coins, max_coins }) => isBetween(coins, min_coins, max_coins),
      })
    })
    admin.get('/coins/transactions', (c) => {
      const rows = coinTransactions(store)
        .all()
        .map(({ id, user_id, amount, description, created_at }) => {
          const user = users(store).get(user_id)
          // Stored amounts carry a sign; the response moves it into `type` and shows the size
          // alone, so -20 becomes "spent" and 20. The `type` filter below works on this derived
          // value.
          const type = amount > 0 ? 'earned' : 'spent'
          const shown = { id, user: toUserSummary(c, user), type, amount: Math.abs(amount) }
          return { ...shown, description, created_at }
        })
      return respondWithUserRows(c, rows, {
        filters: ['type'],
        newestFirst: true,
        // Converts the stored time to the Vietnamese day first. A transaction at 18:00 UTC on 4
        // January belongs to 5 January there, and the UTC date would put it in the wrong range.
        where: ({ created_at }, { start_date, end_date }) =>
          vietnameseDay(created_at) >= (start_date ?? '') &&
          vietnameseDay(created_at) <= (end_date || '9999'),
      })
    })

    type Operation = (coins: number, amount: number) => number
    // Each function returns the new balance and writes nothing, so `changeCoins` can try an
    // operation out before carrying it out.
    const operations: Record<string, Operation> = {
      add: (coins, amount) => coins + amount,
      remove: (coins, amount) => coins - amount,
      set: (_, amount) => amount,
    }
    /** Changes the coins of all these users, or of none if there is any error. */
    async function changeCoins(
      c: Context,
      operation: Operation | undefined,
      ids: number[],
      body: Body,
    ) {
      const amount = readAmount(body)
      if (!operation) throw invalidFieldsError({ operation: ['Thao tác không hợp lệ'] })
      // This check and the one for too few coins cover the whole list before the first write.
      // Moving either into the loop below could leave some users changed when a later one fails.
      const unknownIds = ids.filter((id) => !users(store).get(id))
      if (unknownIds.length)
        throw invalidFieldsError({ user_ids: [`Không tìm thấy user ${unknownIds.join(', ')}`] })
      const count = (id: number) => ids.filter((other) => other === id).length
      // An id can occur more than once, and the operation then runs once for each occurrence.
      // Removing 30 from a user listed twice needs 60 coins, so a balance of 50 gives -10 and is
      // refused. Checking 30 alone would let it through.
      const hasTooFew = ids.some((id) => operation(coinBalance(store, id), amount * count(id)) < 0)
      if (hasTooFew) throw invalidFieldsError({ amount: ['Không đủ coins'] })
      const description = String(body.description ?? '')
      // Reads the balance anew in each round, so a repeated id builds on its own earlier change:
      // 100 becomes 70, then 40.
      for (const id of ids)
        setCoins(store, id, operation(coinBalance(store, id), amount), description)
      return c.json({ message: 'Đã cập nhật' })
    }
    for (const [method, path, name] of [
      ['POST', 'add-coins', 'add'],
      ['POST', 'remove-coins', 'remove'],
      ['PUT', 'set-coins', 'set'],
    ] as const) {
      // The user is looked up before the body is read, so an error about the user comes before any
      // error about the amount.
      admin.on(method, `/coins/users/:user/${path}`, async (c) =>
        changeCoins(c, operations[name], [userFromPath(c, store).id], await readBody(c)),
      )
    }
    admin.post('/coins/users/:user/reset-wallet', (c) => {
      setCoins(store, userFromPath(c, store).id, 0, 'Reset ví')
      return c.json({ message: 'Đã đặt lại' })
    })
    admin.post('/coins/bulk-operation', async (c) => {
      const body = await readBody(c)
      // Anything but an array counts as an empty list. Entries that aren't numbers become NaN and
      // go through the same lookup as other ids.
      const ids = Array.isArray(body.user_ids) ? body.user_ids.map(Number) : []
      return changeCoins(c, operations[String(body.operation)], ids, body)
    })

    admin.get('/coins/statistics/overview', (c) => {
      const wallets = users(store)
        .all()
        .map(({ id }) => coinBalance(store, id))
      return c.json({
        total_coins: wallets.reduce((sum, coins) => sum + coins, 0),
        users_with_coins: wallets.filter((coins) => coins > 0).length,
      })
    })
  },
}
