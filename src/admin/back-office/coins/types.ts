import type { Learner } from '../gamification/parts'

export interface CoinWallet {
  /** The owner's: a wallet has no id of its own. */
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
  /** "earned"; anything else was spent. */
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
