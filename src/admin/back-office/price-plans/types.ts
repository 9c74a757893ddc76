export interface PricePlan {
  id: number
  name: string
  slug?: string | null
  description?: string | null
  price?: number | string
  currency?: string
  /** Counted in `duration_type`; null for ever. */
  duration_days?: number | null
  duration_type?: string
  features?: string[] | null
  limitations?: string[] | null
  is_popular?: boolean
  is_active?: boolean
  sort_order?: number
  color?: string | null
  icon?: string | null
  is_free?: boolean
  is_unlimited?: boolean
  subscribers_count?: number
  total_revenue?: number | string
}

export type PricePlanFields = Required<
  Omit<PricePlan, 'id' | 'is_free' | 'is_unlimited' | 'subscribers_count' | 'total_revenue'>
>

export interface PricePlanStatistics {
  total_plans?: number
  active_plans?: number
  total_subscriptions?: number
  total_revenue?: number | string
}

/** An amount as people who pay in that currency write it. */
export const formatPlanPrice = (amount: number | string | null | undefined, currency = 'VND') =>
  new Intl.NumberFormat(currency === 'VND' ? 'vi-VN' : 'en-US', {
    style: 'currency',
    currency,
  }).format(Number(amount) || 0)

const units: Record<string, string> = { days: 'ngày', months: 'tháng', years: 'năm' }

export const formatPlanDuration = ({ duration_days, duration_type = 'days' }: PricePlan) =>
  duration_days ? `${duration_days} ${units[duration_type] ?? units.days}` : 'Không giới hạn'
