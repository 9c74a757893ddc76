import type { Data, PagedResponse } from '@/api/responses'
import { type Query, del, getList, path, post, put } from '@/api/request'
import type { Reward } from './types'

export const fetchRewards = (query: Query): Promise<PagedResponse<Reward>> =>
  getList<Reward>(path`/admin/rewards`, 'Error fetching rewards:', query)

export const createReward = (form: FormData) =>
  post<Data<Reward>>(path`/admin/rewards`, 'Error saving reward:', form)

export const updateReward = (id: number, form: FormData) =>
  put<Data<Reward>>(path`/admin/rewards/${id}`, 'Error saving reward:', form)

export const deleteReward = (id: number) =>
  del(path`/admin/rewards/${id}`, 'Error deleting reward:')

/**
 * Returns nothing, because the response doesn't tell whether the switch has worked: a reward that is
 * switched on can still be unavailable for another reason.
 */
export async function toggleRewardActive(id: number) {
  await post(path`/admin/rewards/${id}/toggle-active`, 'Error toggling reward active:')
}
