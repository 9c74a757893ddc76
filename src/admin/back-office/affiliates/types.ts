export interface AffiliateLink {
  id: number
  title: string
  url: string
  image_url?: string | null
  description?: string | null
  provider?: string | null
  category?: string | null
  position?: number | null
  is_active?: boolean
  expired_at?: string | null
  /** The server's word on whether learners see it; only on the link's own page. */
  is_valid?: boolean
  click_count?: number
  click_rate?: number
  created_at?: string
  updated_at?: string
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
  total_links?: number
  active_links?: number
  total_clicks?: number
  top_performing?: { id: number; title: string; click_count?: number }[]
}

/** The day a link ends lies behind us. */
export const isExpired = ({ expired_at }: AffiliateLink) =>
  Boolean(expired_at && Date.parse(expired_at) <= Date.now())
