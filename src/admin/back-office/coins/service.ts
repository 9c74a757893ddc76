/*
 * Requests for the coin pages: two paged lists, the changes to a single wallet, and one change to
 * many wallets. The single changes build on userPath, so they address a wallet by the id of its
 * user.
 */
import { type Query, getList, path, post, put } from '@/api/request'
import type { CoinTransaction, CoinWallet } from './types'

const userPath = (id: number) => path`/admin/coins/users/${id}`

export async function fetchAdminWallets(query: Query) {
  const response = await getList<Omit<CoinWallet, 'id'>>(
    path`/admin/coins/wallets`,
    'Error fetching data:',
    query,
  )
  // Copies user_id into id, since the server's rows come without one. It is written after the
  // spread so that it wins over any id in the row.
  return { ...response, data: response.data.map((row) => ({ ...row, id: row.user_id })) }
}

export const fetchAdminCoinTransactions = (query: Query) =>
  getList<CoinTransaction>(path`/admin/coins/transactions`, 'Error fetching data:', query)

const failed = 'Error performing coin operation:'

/**
 * Body shared by the add, remove and set requests. For set, amount is the new balance and not a
 * difference.
 */
interface CoinChange {
  amount: number
  description: string
}

export const addCoinsToWallet = (id: number, change: CoinChange) =>
  post(path`${userPath(id)}/add-coins`, failed, change)
export const removeCoinsFromWallet = (id: number, change: CoinChange) =>
  post(path`${userPath(id)}/remove-coins`, failed, change)
export const setWalletCoins = (id: number, change: CoinChange) =>
  put(path`${userPath(id)}/set-coins`, failed, change)
export const resetWallet = (id: number) => post(path`${userPath(id)}/reset-wallet`, failed)

export const changeManyWallets = (change: CoinChange & { operation: string; user_ids: number[] }) =>
  post(path`/admin/coins/bulk-operation`, 'Error performing bulk coin operation:', change)
