import type { Learner } from '../gamification/parts'

export interface CoinWallet {
  /** Same as `user_id`, because wallets have no id of their own. */
  id: number
  user_id: number
  user?: Learner | null
  coins?: number | null
  total_earned?: number | null
  total_spent?: number | null
  updated_at?: string | null
}

export interface CoinTransaction {
  id: number
  user?: Learner | null
  /** "earned" if the learner received the coins. Any other value means that they were spent. */
  type: string
  amount: number
  description?: string | null
  created_at: string
}

export const COIN_BULK_OPERATION_OPTIONS = [
  { value: 'add', label: 'Thêm' },
  { value: 'remove', label: 'Trừ' },
  { value: 'set', label: 'Đặt' },
]
