import { hasPassed } from '../days'
import { type Feature, idFromPath, notFound, rowFromPath } from '../http'
import { isTrue } from '../lists'
import { addResource } from '../resource'
import { encrypt, encryptIfNew, decrypt } from '../secrets'
import { newSlug } from '../slugs'
import type { Store } from '../store'
import { type KeyUse, isInPeriod, recommendKeyChanges, summarizeKeyUses } from './keyUse'
import type { ApiProvider, ApiKey } from './keyRecords'

const tablesOf = (store: Store) => {
  const providers = store.table<ApiProvider>('api_providers')
  const keys = store.table<ApiKey>('api_keys')
  const uses = store.table<KeyUse>('api_key_uses')
  return { providers, keys, uses }
}

/** Returns the response that the external service would send for this key. */
function simulateResponse({ is_active, expires_at, request_limit, request_used }: ApiKey) {
  if (!is_active) return { response_status: 403, message: 'API key đã bị tắt' }
  if (expires_at && hasPassed(expires_at)) {
    return { response_status: 401, message: 'API key đã hết hạn' }
  }
  if (request_limit && request_used >= request_limit) {
    return { response_status: 429, message: 'API key đã hết quota' }
  }
  return { response_status: 200, message: 'API key hoạt động tốt' }
}

export const apiKeys: Feature = {
  name: 'api keys',

  seed(store) {
    const { providers, keys } = tablesOf(store)
    const initialProviders: [name: string, category: string, description: string][] = [
      ['Giọng đọc mẫu', 'text-to-speech', 'Đọc câu và từ vựng'],
      ['Tranh minh họa mẫu', 'image-ai', 'Vẽ tranh cho truyện'],
    ]
    for (const [name, category, description] of initialProviders) {
      const { id } = providers.insert({
        name,
        slug: newSlug(providers, name),
        category,
        description,
        website_url: 'https://example.com',
        documentation_url: 'https://example.com/docs',
        is_active: true,
      })
      keys.insert({
        api_provider_id: id,
        name: 'Khóa thử nghiệm',
        credentials: encrypt('example'),
        config: { region: 'asia' },
        is_default: true,
        is_active: true,
        expires_at: null,
        request_limit: 100,
        request_used: 72,
        quota_reset_period: 'monthly',
        priority: 5,
        key_type: 'trial',
        cost_per_request: 0.01,
        total_cost: 0.72,
        last_used_at: null,
      })
    }
  },

  routes({ admin }, store) {
    const { providers, keys, uses } = tablesOf(store)
    keys.owns(uses, 'api_key_id')
    const findKeysOfProvider = (slug: string | undefined) => {
      const provider = providers.find((row) => row.slug === slug)
      if (!provider) throw notFound()
      return keys.filter((key) => key.api_provider_id === provider.id)
    }

    addResource(admin, '/api-providers', providers, {
      paging: 'none',
      filters: ['category', 'is_active'],
      required: ['name', 'category'],
      switches: ['is_active'],
      deriveFields: ({ name }, old) => (old ? {} : { slug: newSlug(providers, name) }),
    })
    addResource(admin, '/api-keys', keys, {
      paging: 'none',
      parent: { table: providers, key: 'api_provider_id' },
      filters: [['api_provider_id', 'provider_id'], 'is_active'],
      required: ['api_provider_id', 'name', 'credentials'],
      json: ['config'],
      defaults: () => ({ request_used: 0, total_cost: 0, last_used_at: null }),
      deriveFields: ({ expires_at, credentials }, old) => ({
        expires_at: expires_at || null,
        credentials: encryptIfNew(credentials, old?.credentials),
      }),
      saveSeparately: {
        // A provider has only one default key.
        is_default({ id, api_provider_id }, isDefault) {
          const others = keys.filter((key) => key.api_provider_id === api_provider_id)
          if (isTrue(isDefault))
            for (const key of others) keys.update(key.id, { is_default: false })
          keys.update(id, { is_default: isTrue(isDefault) })
        },
      },
      toResponse: (key) => ({
        ...key,
        credentials: decrypt(key.credentials),
        api_provider: providers.get(key.api_provider_id),
      }),
    })

    admin.post('/api-keys/:id{[0-9]+}/test', (c) => {
      const key = rowFromPath(c, keys)
      const { response_status, message } = simulateResponse(key)
      const success = response_status === 200
      const created_at = new Date().toISOString()
      const cost = success ? Number(key.cost_per_request) : 0
      uses.insert({
        api_key_id: key.id,
        method: 'POST',
        endpoint: '/test',
        response_status,
        cost,
        response_time_ms: 20 + ((key.id * 37) % 200),
        created_at,
      })
      keys.update(key.id, {
        last_used_at: created_at,
        request_used: key.request_used + (success ? 1 : 0),
        total_cost: key.total_cost + cost,
      })
      return c.json({ success, message })
    })

    admin.post('/api-keys/:id{[0-9]+}/reset-quota', (c) => {
      if (!keys.update(idFromPath(c), { request_used: 0 })) throw notFound()
      return c.json({ message: 'Đã đặt lại' })
    })
    admin.post('/api-keys/reset-all-quotas', async (c) => {
      const { provider } = await c.req.json<{ provider: string }>()
      for (const { id } of findKeysOfProvider(provider)) keys.update(id, { request_used: 0 })
      return c.json({ message: 'Đã đặt lại' })
    })

    admin.get('/api-keys/quota-status', (c) => {
      const providerKeys = findKeysOfProvider(c.req.query('provider'))
      return c.json({
        quota_status: {
          total_keys: providerKeys.length,
          active_keys: providerKeys.filter((key) => isTrue(key.is_active)).length,
          total_requests: providerKeys.reduce((sum, key) => sum + key.request_used, 0),
          total_cost: providerKeys.reduce((sum, key) => sum + key.total_cost, 0),
        },
      })
    })
    admin.get('/api-keys/usage-stats', (c) => {
      const keyIds = new Set(findKeysOfProvider(c.req.query('provider')).map(({ id }) => id))
      const period = c.req.query('period') ?? 'today'
      const matchingUses = uses.filter(
        (use) => keyIds.has(use.api_key_id) && isInPeriod(use, period),
      )
      return c.json({ usage_stats: summarizeKeyUses(matchingUses) })
    })
    admin.get('/api-keys/:id{[0-9]+}/usage-logs', (c) => {
      const { limit, period, status } = c.req.query()
      const usage_logs = uses
        .filter(
          (use) =>
            use.api_key_id === idFromPath(c) &&
            (!period || isInPeriod(use, period)) &&
            (!status || use.response_status === Number(status)),
        )
        .toReversed()
        .slice(0, Number(limit) || undefined)
      return c.json({ usage_logs })
    })
    admin.get('/api-keys/rotation-recommendations', (c) =>
      c.json({
        recommendations: providers
          .filter((provider) => provider.is_active)
          .flatMap((provider) =>
            recommendKeyChanges(
              provider,
              keys.filter((key) => key.api_provider_id === provider.id),
            ),
          ),
      }),
    )
  },
}
