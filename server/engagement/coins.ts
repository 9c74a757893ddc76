import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { earnedAchievements } from './achievements'
import { earnXpOnce } from './experience'

/** Coins that a learner earned or spent. The learner's balance is the sum of all transactions. */
export interface CoinTransaction extends Row {
  user_id: number
  amount: number
  description: string
  /** The achievement that earned these coins, if any. */
  achievement_id: number | null
  created_at: string
}

export const coinTransactions = (store: Store): Table<CoinTransaction> =>
  store.table('coin_transactions')

const ownTransactions = (store: Store, userId: number) =>
  coinTransactions(store).filter((row) => row.user_id === userId)

/**
 * Gives the user the coins and points for new achievements. Runs after each change that the user has made. The points
 * count in the rankings of the day `earnedAt`.
 */
export function payRewards(store: Store, userId: number, earnedAt = new Date().toISOString()) {
  const earned = earnedAchievements(store, userId)
  const paidCoins = new Set(ownTransactions(store, userId).map((row) => row.achievement_id))
  for (const { id, name, coin_reward } of earned) {
    if (!coin_reward || paidCoins.has(id)) continue
    coinTransactions(store).insert({
      user_id: userId,
      amount: coin_reward,
      description: name,
      achievement_id: id,
      created_at: new Date().toISOString(),
    })
  }
  const newPoints = earned.filter(
    ({ id, xp_reward: xp }) =>
      xp > 0 && earnXpOnce(store, userId, 'achievement', id, { xp, created_at: earnedAt }),
  )
  if (newPoints.length) payRewards(store, userId, earnedAt) // they can earn a further achievement
}

export const coinBalance = (store: Store, userId: number) =>
  ownTransactions(store, userId).reduce((sum, row) => sum + row.amount, 0)

/** Sets the user's balance by adding a transaction for the difference. */
export function setCoins(store: Store, userId: number, amount: number, description: string) {
  const change = amount - coinBalance(store, userId)
  if (!change) return
  coinTransactions(store).insert({
    user_id: userId,
    amount: change,
    description,
    achievement_id: null,
    created_at: new Date().toISOString(),
  })
}

export const coins: Feature = {
  name: 'coins',
  routes({ learner }, store) {
    learner.get('/rewards/wallet', (c) =>
      c.json({ data: { balance: coinBalance(store, signedInUser(c).id) } }),
    )
  },
}
