/*
 * Describes the stored records of API providers and of the keys that belong to them. Each key
 * names its provider in `api_provider_id`, and counts its requests in `request_used` against
 * `request_limit`.
 */
import type { Row } from '../store'

export interface ApiProvider extends Row {
  name: string
  slug: string
  category: string
  description: string
  website_url: string
  documentation_url: string
  is_active: boolean
}

export interface ApiKey extends Row {
  api_provider_id: number
  name: string
  /** Encrypted. */
  credentials: string
  config: unknown
  is_default: boolean
  is_active: boolean
  expires_at: string | null
  /** 0 means no limit. */
  request_limit: number
  request_used: number
  quota_reset_period: string
  priority: number
  key_type: string
  cost_per_request: number
  total_cost: number
  last_used_at: string | null
}
