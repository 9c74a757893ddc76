import { accessTokenKey, apiClient } from '@/api/client'
import type { User } from '@/api/records'
import { stored } from '@/api/stored'
import { setUser } from '@/session/user'
import { vi } from 'vitest'
import { createApp } from '#server/app'
import { openStore } from '#server/store'

/** A fresh local server that answers the API client inside the test's own process. */
export function connectLocalServer() {
  const store = openStore(':memory:')
  const app = createApp(store)
  const requests: { method: string; path: string; body: unknown }[] = []

  apiClient.defaults.adapter = 'fetch'
  apiClient.defaults.env = {
    ...apiClient.defaults.env,
    fetch: async (input, init) => {
      const request = new Request(input, init)
      const { pathname, search } = new URL(request.url)
      const body = request.headers.get('Content-Type')?.includes('json')
        ? await request.clone().json()
        : undefined
      requests.push({ method: request.method, path: pathname.slice('/api'.length) + search, body })
      return app.fetch(request)
    },
  }
  const goOffline = () => vi.spyOn(app, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  return { store, app, requests, goOffline }
}

/** Signs a demo account in on the connected server. */
export async function signInAs(role: 'learner' | 'admin'): Promise<User> {
  const { data } = await apiClient.post<{ token: string; user: User }>('/login', {
    email: `${role}@example.com`,
    password: 'password',
  })
  stored.set(accessTokenKey, data.token)
  setUser(data.user)
  return data.user
}
