import { isJson } from '@/admin/kit/checks'
import type { ApiProvider } from '../api-providers/types'
import type { ApiKeyFields } from './service'
import type { ApiKey } from './types'

/** The priority of keys without a valid one. 0 isn't valid, because priorities start at 1. */
const defaultPriority = 5

/** Returns the initial values of the form, without the stored credentials. */
export const toFormValues = (key: Partial<ApiKey> = {}, providers: ApiProvider[] = []) => ({
  api_provider_id: String(key.api_provider_id ?? providers[0]?.id ?? ''),
  name: key.name ?? '',
  credentials: '', // an empty field keeps the stored ones
  config: key.config == null ? '' : JSON.stringify(key.config, null, 2),
  is_default: key.is_default ?? false,
  is_active: key.is_active ?? true,
  expires_at: key.expires_at?.slice(0, 10) ?? '',
  request_limit: String(key.request_limit || 0),
  quota_reset_period: key.quota_reset_period || 'monthly',
  rate_limit_per_minute: String(key.rate_limit_per_minute || 0),
  rate_limit_per_hour: String(key.rate_limit_per_hour || 0),
  rate_limit_per_day: String(key.rate_limit_per_day || 0),
  priority: String(key.priority || defaultPriority),
  key_type: key.key_type || 'free',
  cost_per_request: String(key.cost_per_request || 0),
})

type Values = ReturnType<typeof toFormValues>

export function validateApiKey(values: Values, key?: ApiKey) {
  const credentials = values.credentials.trim() || key?.credentials?.trim()
  const priority = Number(values.priority)
  const checkRate = (text: string) => Number(text) < 0 && 'Rate limit không được âm'
  return {
    api_provider_id: !values.api_provider_id && 'Vui lòng chọn nhà cung cấp API',
    name: !values.name.trim() && 'Tên không được để trống',
    credentials: !credentials && 'Thông tin xác thực không được để trống',
    config: values.config.trim() !== '' && !isJson(values.config) && 'Cấu hình phải là JSON hợp lệ',
    request_limit: Number(values.request_limit) < 0 && 'Giới hạn request không được âm',
    rate_limit_per_minute: checkRate(values.rate_limit_per_minute),
    rate_limit_per_hour: checkRate(values.rate_limit_per_hour),
    rate_limit_per_day: checkRate(values.rate_limit_per_day),
    priority: (priority < 1 || priority > 10) && 'Độ ưu tiên phải từ 1 đến 10',
    cost_per_request: Number(values.cost_per_request) < 0 && 'Chi phí không được âm',
  }
}

const parseInteger = (text: string) => parseInt(text, 10) || 0

/** Converts the values for the request. If the credentials field is empty, the stored ones are sent again. */
export const toRequestFields = (values: Values, key?: ApiKey): ApiKeyFields => ({
  ...values,
  api_provider_id: Number(values.api_provider_id),
  credentials: values.credentials.trim() ? values.credentials : key?.credentials,
  config: values.config.trim() ? values.config : null,
  request_limit: parseInteger(values.request_limit),
  rate_limit_per_minute: parseInteger(values.rate_limit_per_minute),
  rate_limit_per_hour: parseInteger(values.rate_limit_per_hour),
  rate_limit_per_day: parseInteger(values.rate_limit_per_day),
  priority: parseInteger(values.priority) || defaultPriority,
  cost_per_request: parseFloat(values.cost_per_request) || 0,
})
