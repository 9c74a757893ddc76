import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, get, getList, path, post } from '@/api/request'
import type { ApiKey, ApiKeyRotationRecommendation, ApiKeyUsageLog, ApiQuotaStatus } from './types'

const ADMIN_API_KEYS_API = path`/admin/api-keys`

export type ApiKeyFields = Omit<
  ApiKey,
  'id' | 'api_provider' | 'request_used' | 'total_cost' | 'last_used_at'
>

export const fetchAdminApiKeys = (filters: { provider_id: string; is_active: string }) =>
  getList<ApiKey>(ADMIN_API_KEYS_API, 'Error fetching API keys:', omitEmpty(filters))

export const createAdminApiKey = (fields: ApiKeyFields) =>
  post<Data<ApiKey>>(ADMIN_API_KEYS_API, 'Error adding API key:', fields)

export const updateAdminApiKey = (id: number, fields: ApiKeyFields) =>
  post<Data<ApiKey>>(path`${ADMIN_API_KEYS_API}/${id}`, 'Error updating API key:', fields)

export const deleteAdminApiKey = (id: number) =>
  del(path`${ADMIN_API_KEYS_API}/${id}`, 'Error deleting API key:')

export const testAdminApiKey = (id: number) =>
  post<{ success: boolean; message: string }>(
    path`${ADMIN_API_KEYS_API}/${id}/test`,
    'Error testing API key:',
  )

export const resetAdminApiKeyQuota = (id: number) =>
  post(path`${ADMIN_API_KEYS_API}/${id}/reset-quota`, 'Error resetting quota:')

/** `provider` is the provider's slug, here and in the next two functions. */
export const resetAllAdminApiKeyQuotas = (provider: string) =>
  post(path`${ADMIN_API_KEYS_API}/reset-all-quotas`, 'Error resetting all quotas:', { provider })

export const fetchApiQuotaStatus = (provider: string) =>
  get<{ quota_status: ApiQuotaStatus }>(
    path`${ADMIN_API_KEYS_API}/quota-status`,
    'Error fetching quota status:',
    { provider },
  )

/** The server decides which statistics the response contains. */
export const fetchApiUsageStatistics = (provider: string, period = 'today') =>
  get<{ usage_stats: Record<string, number | string | null> }>(
    path`${ADMIN_API_KEYS_API}/usage-stats`,
    'Error fetching usage stats:',
    { provider, period },
  )

export const fetchApiKeyUsageLogs = (
  id: number,
  query: { limit?: number; period?: string; status?: number },
) =>
  get<{ usage_logs?: ApiKeyUsageLog[] }>(
    path`${ADMIN_API_KEYS_API}/${id}/usage-logs`,
    'Error fetching usage logs:',
    query,
  )

export const fetchApiKeyRotationRecommendations = () =>
  get<{ recommendations?: ApiKeyRotationRecommendation[] }>(
    path`${ADMIN_API_KEYS_API}/rotation-recommendations`,
    'Error fetching rotation recommendations:',
  )
