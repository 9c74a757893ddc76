/*
 * Sends the requests with which administrators list, create, update and delete API providers, all
 * below one base path.
 */
import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, getList, path, post } from '@/api/request'
import type { ApiProvider } from './types'

const ADMIN_API_PROVIDERS_API = path`/admin/api-providers`

interface ProviderFilters {
  category?: string
  is_active?: string | boolean
}

/**
 * A save has to state every field, even those that are optional in a loaded provider, although
 * `null` is still allowed for some. The id belongs in the path instead.
 */
export type ApiProviderFields = Required<Omit<ApiProvider, 'id' | 'slug'>>

export const fetchAdminApiProviders = (filters: ProviderFilters = {}) =>
  getList<ApiProvider>(
    ADMIN_API_PROVIDERS_API,
    'Error fetching providers:',
    omitEmpty({ category: filters.category, is_active: filters.is_active }),
  )

export const createAdminApiProvider = (fields: ApiProviderFields) =>
  post<Data<ApiProvider>>(ADMIN_API_PROVIDERS_API, 'Error adding provider:', fields)

/**
 * Uses POST just as creation does; the id in the path makes it an update.
 */
export const updateAdminApiProvider = (id: number, fields: ApiProviderFields) =>
  post<Data<ApiProvider>>(
    path`${ADMIN_API_PROVIDERS_API}/${id}`,
    'Error updating provider:',
    fields,
  )

export const deleteAdminApiProvider = (id: number) =>
  del(path`${ADMIN_API_PROVIDERS_API}/${id}`, 'Error deleting provider:')
