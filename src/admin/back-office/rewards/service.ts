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

export const toggleRewardActive = (id: number) =>
  post(path`/admin/rewards/${id}/toggle-active`, 'Error toggling reward active:')
