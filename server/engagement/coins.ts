import { type Feature, signedInUser } from '../http'
import type { Row, Store, Table } from '../store'
import { earnedAchievements } from './achievements'

/** Coins as they came and went; a learner has what they add up to. */
export interface CoinTransaction extends Row {
  user_id: number
  amount: number
  description: string
  /** The achievement that paid them. */
  achievement_id: number | null
  created_at: string
}

export const coinTransactions = (store: Store): Table<CoinTransaction> =>
  store.table('coin_transactions')

const ownTransactions = (store: Store, userId: number) =>
  coinTransactions(store).filter((row) => row.user_id === userId)

/** Achievements pay when somebody next looks at the coins. */
export function coinsOf(store: Store, userId: number) {
  const paid = new Set(ownTransactions(store, userId).map((row) => row.achievement_id))
  for (const { id, name, coin_reward } of earnedAchievements(store, userId)) {
    if (!coin_reward || paid.has(id)) continue
    coinTransactions(store).insert({
      user_id: userId,
      amount: coin_reward,
      description: name,
      achievement_id: id,
      created_at: new Date().toISOString(),
    })
  }
  return ownTransactions(store, userId).reduce((sum, row) => sum + row.amount, 0)
}

/** Brings a wallet to an amount, with a transaction that says why. */
export function setCoins(store: Store, userId: number, amount: number, description: string) {
  const change = amount - coinsOf(store, userId)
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
      c.json({ data: { balance: coinsOf(store, signedInUser(c).id) } }),
    )
  },
}
