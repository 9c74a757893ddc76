import type { ApiProvider } from '../api-providers/types'
import { Badge } from '@/admin/kit/parts'
import { API_KEY_TYPES, type ApiKey } from './types'

export const ProviderOptions = ({ of }: { of: ApiProvider[] }) =>
  of.map(({ id, name, category }) => (
    <option key={id} value={id}>
      {`${name} (${category})`}
    </option>
  ))

/** Shows the type of a key and how much of its quota is used. */
export function KeyTypeAndQuota({ apiKey }: { apiKey: ApiKey }) {
  const request_limit = apiKey.request_limit ?? 0
  const request_used = apiKey.request_used ?? 0
  const type = API_KEY_TYPES.find(({ value }) => value === apiKey.key_type)
  const percent = request_limit > 0 ? Math.min(100, (request_used / request_limit) * 100) : 0
  const color = percent >= 90 ? 'bg-red-600' : percent >= 70 ? 'bg-yellow-500' : 'bg-green-600'
  return (
    <div className="min-w-[min(7rem,50vw)] space-y-1">
      <Badge tone={type?.tone ?? 'grey'}>{type?.label ?? 'Không xác định'}</Badge>
      {request_limit > 0 ? (
        <>
          <div aria-hidden className="h-2 overflow-hidden rounded-full bg-slate-200">
            <div className={`h-full ${color}`} style={{ width: `${percent}%` }} />
          </div>
          <p className="text-xs text-slate-600">
            {request_used}/{request_limit}
          </p>
        </>
      ) : (
        <p className="text-xs text-slate-600">Không giới hạn</p>
      )}
    </div>
  )
}
