import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { earnedAchievements } from './achievements'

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

function payMissingRewards(store: Store, userId: number) {
  const paidAchievements = new Set(ownTransactions(store, userId).map((row) => row.achievement_id))
  for (const { id, name, coin_reward } of earnedAchievements(store, userId)) {
    if (!coin_reward || paidAchievements.has(id)) continue
    coinTransactions(store).insert({
      user_id: userId,
      amount: coin_reward,
      description: name,
      achievement_id: id,
      created_at: new Date().toISOString(),
    })
  }
}

/**
 * Returns the user's balance. The coins for new achievements are added here, not when the user earns an achievement.
 */
export function payRewardsAndGetBalance(store: Store, userId: number) {
  payMissingRewards(store, userId)
  return ownTransactions(store, userId).reduce((sum, row) => sum + row.amount, 0)
}

/** Sets the user's balance by adding a transaction for the difference. */
export function setCoins(store: Store, userId: number, amount: number, description: string) {
  const change = amount - payRewardsAndGetBalance(store, userId)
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
      c.json({ data: { balance: payRewardsAndGetBalance(store, signedInUser(c).id) } }),
    )
  },
}
