import type { Tone } from '@/admin/kit/parts'
import type { ApiProvider } from '../api-providers/types'

/** A key for the API of an external service, with its limits and costs. */
export interface ApiKey {
  id: number
  api_provider_id: number
  api_provider?: ApiProvider | null
  name: string
  credentials?: string | null
  config?: unknown
  is_default?: boolean | null
  is_active?: boolean | null
  expires_at?: string | null
  /** Allowed requests in each reset period. 0 means no limit, also in the rate limits below. */
  request_limit?: number | null
  request_used?: number | null
  quota_reset_period?: string | null
  rate_limit_per_minute?: number | null
  rate_limit_per_hour?: number | null
  rate_limit_per_day?: number | null
  /** From 1 to 10. The server prefers keys with a higher number. */
  priority?: number | null
  key_type?: string | null
  /** In US dollars. */
  cost_per_request?: number | null
  total_cost?: number | null
  last_used_at?: string | null
}

export const QUOTA_RESET_PERIODS = [
  { value: 'daily', label: 'Hàng ngày' },
  { value: 'monthly', label: 'Hàng tháng' },
  { value: 'yearly', label: 'Hàng năm' },
  { value: 'never', label: 'Không bao giờ' },
]

export const API_KEY_TYPES: { value: string; label: string; tone: Tone }[] = [
  { value: 'free', label: 'Miễn phí', tone: 'green' },
  { value: 'paid', label: 'Trả phí', tone: 'blue' },
  { value: 'trial', label: 'Dùng thử', tone: 'yellow' },
]

/** Totals of all keys of a provider. */
export interface ApiQuotaStatus {
  total_keys?: number | null
  active_keys?: number | null
  total_requests?: number | null
  total_cost?: number | null
}

export const API_USAGE_PERIODS = [
  { value: 'today', label: 'Hôm nay' },
  { value: 'yesterday', label: 'Hôm qua' },
  { value: 'this_week', label: 'Tuần này' },
  { value: 'last_week', label: 'Tuần trước' },
  { value: 'this_month', label: 'Tháng này' },
  { value: 'last_month', label: 'Tháng trước' },
]

/** A request that was sent with an API key. */
export interface ApiKeyUsageLog {
  id: number
  created_at: string
  method: string
  endpoint: string
  response_status: number
  cost: number
  response_time_ms: number
}

export interface ApiKeyRotationRecommendation {
  /** "high", "medium" or another text. */
  priority: string
  provider_name: string
  recommendation: string
  details?: string | null
  suggested_action?: string | null
}
