import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, get, getList, path, post, put } from '@/api/request'
import type { AffiliateFields, AffiliateLink, AffiliateStatistics } from './types'

export const ADMIN_AFFILIATES_API = path`/admin/affiliates`

interface AffiliateQuery {
  active: string
  category: string
  provider: string
  per_page: string
  page: number
}

export const fetchAdminAffiliates = ({ per_page, page, ...filters }: AffiliateQuery) =>
  getList<AffiliateLink>(ADMIN_AFFILIATES_API, 'Error fetching affiliate links:', {
    ...omitEmpty(filters, 'active'),
    sort_by: 'position',
    sort_order: 'asc',
    per_page,
    page: page > 1 ? page : undefined,
  })

export const fetchAdminAffiliateCategories = () =>
  get<{ categories?: string[] | null }>(
    path`${ADMIN_AFFILIATES_API}/categories`,
    'Error fetching categories:',
  )

export const fetchAdminAffiliateProviders = () =>
  get<{ providers?: string[] | null }>(
    path`${ADMIN_AFFILIATES_API}/providers`,
    'Error fetching providers:',
  )

export const fetchAdminAffiliateStatistics = () =>
  get<AffiliateStatistics>(
    path`${ADMIN_AFFILIATES_API}/statistics`,
    'Error fetching affiliate statistics:',
  )

/** Accepts a response without a record, because the page shows its own message for that case. */
export const fetchAdminAffiliate = (id: number | string) =>
  get<Data<AffiliateLink>>(path`${ADMIN_AFFILIATES_API}/${id}`, 'Error fetching affiliate link:')

export const createAdminAffiliate = (link: AffiliateFields) =>
  post<Data<AffiliateLink>>(ADMIN_AFFILIATES_API, 'Error adding affiliate link:', link)

export const updateAdminAffiliate = (id: number, link: AffiliateFields) =>
  put<Data<AffiliateLink>>(
    path`${ADMIN_AFFILIATES_API}/${id}`,
    'Error updating affiliate link:',
    link,
  )

export const deleteAdminAffiliate = (id: number) =>
  del(path`${ADMIN_AFFILIATES_API}/${id}`, 'Error deleting affiliate link:')
