/*
 * Defines the shape of an advertising link and the two requests for it: loading the public links
 * and counting a click.
 */
import type { Data } from '@/api/responses'
import { get, path, post } from '@/api/request'

export interface AffiliateLink {
  id: number
  title: string
  url: string
  description?: string | null
  /** A full URL. */
  image_url?: string | null
  category?: string | null
}

/**
 * `||` also turns an empty category and a limit of 0 into undefined. The response may lack its
 * list, so callers need a fallback.
 */
export const fetchPublicAffiliateLinks = (filter: { category?: string; limit?: number }) =>
  get<Data<AffiliateLink[] | undefined>>(
    path`/affiliates/link/public`,
    'Error fetching affiliate links:',
    { category: filter.category || undefined, limit: filter.limit || undefined },
  )

export const trackAffiliateClick = (id: number) =>
  post(path`/affiliates/${id}/click`, 'Error tracking click:')
