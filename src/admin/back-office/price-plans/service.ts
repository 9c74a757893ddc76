/*
 * Wraps the admin requests for price plans, one function per operation, and keeps no state of its
 * own. Every path is built from one base path, and each call passes the message that belongs to
 * its failure.
 */
import type { Data } from '@/api/responses'
import { type Query, del, getList, path, post, put, getRecord } from '@/api/request'
import type { PricePlan, PricePlanFields, PricePlanStatistics } from './types'

export const ADMIN_PRICE_PLANS_API = path`/admin/price-plans`

export const fetchAdminPricePlans = (query: Query) =>
  getList<PricePlan>(ADMIN_PRICE_PLANS_API, 'Error fetching price plans:', query)

export const fetchAdminPricePlanStatistics = () =>
  getRecord<PricePlanStatistics>(
    path`${ADMIN_PRICE_PLANS_API}/statistics/overview`,
    'Error fetching statistics:',
  )

export const createAdminPricePlan = (plan: PricePlanFields) =>
  post<Data<PricePlan>>(ADMIN_PRICE_PLANS_API, 'Error adding price plan:', plan)

export const updateAdminPricePlan = (id: number, plan: PricePlanFields) =>
  put<Data<PricePlan>>(path`${ADMIN_PRICE_PLANS_API}/${id}`, 'Error updating price plan:', plan)

/**
 * Sends no target state, so the caller can't say whether the plan should end up on or off.
 */
export const toggleAdminPricePlanActive = (id: number) =>
  post(path`${ADMIN_PRICE_PLANS_API}/${id}/toggle-active`, 'Error toggling price plan status:')

export const deleteAdminPricePlan = (id: number) =>
  del(path`${ADMIN_PRICE_PLANS_API}/${id}`, 'Error deleting price plan:')
