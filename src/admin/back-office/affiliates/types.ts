export interface AffiliateLink {
  id: number
  title: string
  url: string
  image_url?: string | null
  description?: string | null
  provider?: string | null
  category?: string | null
  position?: number | null
  is_active?: boolean | null
  expired_at?: string | null
  /** Whether learners can see the link. */
  is_valid?: boolean | null
  click_count?: number | null
  click_rate?: number | null
  created_at?: string | null
  updated_at?: string | null
}

export interface AffiliateFields {
  title: string
  url: string
  image_url: string
  description: string
  provider: string
  category: string
  position: number | null
  is_active: boolean
  expired_at: string | null
}

export interface AffiliateStatistics {
  total_links?: number | null
  active_links?: number | null
  total_clicks?: number | null
  top_performing?: { id: number; title: string; click_count?: number | null }[] | null
}

export const isExpired = ({ expired_at }: AffiliateLink) =>
  Boolean(expired_at && Date.parse(expired_at) <= Date.now())
