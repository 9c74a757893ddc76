import { type Query, getList, path, post } from '@/api/request'
import { ADMIN_PRICE_PLANS_API } from '../price-plans/service'

export const ADMIN_SUBSCRIPTIONS_API = path`/admin/subscriptions`

export interface Subscription {
  id: number
  user?: { name?: string | null; email?: string | null } | null
  price_plan?: { name?: string | null; price?: number | string; currency?: string | null } | null
  starts_at?: string | null
  ends_at?: string | null
  status: string
}

/** Loads all subscriptions, or those of one plan. */
export const fetchAdminSubscriptions = (planId: string | undefined, query: Query) =>
  getList<Subscription>(
    planId ? path`${ADMIN_PRICE_PLANS_API}/${planId}/subscriptions` : ADMIN_SUBSCRIPTIONS_API,
    'Error fetching subscriptions:',
    query,
  )

export const cancelAdminSubscription = (id: number, reason: string) =>
  post(path`${ADMIN_SUBSCRIPTIONS_API}/${id}/cancel`, 'Error canceling subscription:', { reason })

export const extendAdminSubscription = (id: number, extension: { days: number; reason: string }) =>
  post(path`${ADMIN_SUBSCRIPTIONS_API}/${id}/extend`, 'Error extending subscription:', extension)

export const bulkExtensionDays = 30

export const updateManyAdminSubscriptions = (subscription_ids: number[], action: string) =>
  post(path`${ADMIN_SUBSCRIPTIONS_API}/bulk-update`, 'Error performing bulk action:', {
    subscription_ids,
    action,
    data: action === 'extend' ? { days: bulkExtensionDays } : {},
  })
