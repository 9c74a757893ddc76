export interface PricePlan {
  id: number
  name: string
  slug?: string | null
  description?: string | null
  price?: number | string | null
  currency?: string | null
  /** Number of days, months or years, as `duration_type` says. Null if the plan never ends. */
  duration_days?: number | null
  duration_type?: string | null
  features?: string[] | null
  limitations?: string[] | null
  is_popular?: boolean | null
  is_active?: boolean | null
  sort_order?: number | null
  color?: string | null
  icon?: string | null
  is_free?: boolean | null
  is_unlimited?: boolean | null
  subscribers_count?: number | null
  total_revenue?: number | string | null
}

export type PricePlanFields = Required<
  Omit<PricePlan, 'id' | 'is_free' | 'is_unlimited' | 'subscribers_count' | 'total_revenue'>
>

export interface PricePlanStatistics {
  total_plans?: number | null
  active_plans?: number | null
  total_subscriptions?: number | null
  total_revenue?: number | string | null
}

/** Formats an amount in Vietnamese style for VND, and in American style for other currencies. */
export function formatPlanPrice(
  amount: number | string | null | undefined,
  planCurrency: string | null | undefined,
) {
  const currency = planCurrency || 'VND'
  return new Intl.NumberFormat(currency === 'VND' ? 'vi-VN' : 'en-US', {
    style: 'currency',
    currency,
  }).format(Number(amount) || 0)
}

const units: Record<string, string> = { days: 'ngày', months: 'tháng', years: 'năm' }

export const formatPlanDuration = ({ duration_days, duration_type }: PricePlan) =>
  duration_days ? `${duration_days} ${units[duration_type ?? ''] ?? units.days}` : 'Không giới hạn'
