import { cachedResponseHeader } from '@/api/cachedResponses'
import { accessTokenKey, apiClient } from '@/api/client'
import type { User } from '@/records/user'
import { stored } from '@/api/stored'
import { setUser } from '@/session/user'
import { act } from '@testing-library/react'
import { vi } from 'vitest'
import { createApp } from '#server/app'
import { openStore } from '#server/store'
import { respondWith } from './responses'
import { createDeferred } from './deferred'

/** Starts a new local server in the test's own process and connects the API client to it. */
export function connectLocalServer() {
  const store = openStore(':memory:')
  const app = createApp(store)
  const requests: { method: string; path: string; body: unknown }[] = []

  respondWith(async (request) => {
    const { pathname, search } = new URL(request.url)
    const body = request.headers.get('Content-Type')?.includes('json')
      ? await request.clone().json()
      : undefined
    const path = pathname.replace(/^\/api/, '') + search
    requests.push({ method: request.method, path, body })
    return app.fetch(request)
  })
  /**
   * Returns the function that currently handles requests: `app.fetch` or its mock. Call this before
   * creating a new mock, because a mock that calls `app.fetch` would call itself.
   */
  const getCurrentHandler = () =>
    (vi.isMockFunction(app.fetch) && app.fetch.getMockImplementation()) || app.fetch
  const goOffline = () => vi.spyOn(app, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  /** Replaces the response to one path until the returned spy is restored. */
  const replaceResponse = (path: string, status: number, body: unknown = {}) => {
    const handleRequest = getCurrentHandler()
    return vi
      .spyOn(app, 'fetch')
      .mockImplementation((request, ...rest) =>
        new URL(request.url).pathname === `/api${path}`
          ? Response.json(body, { status })
          : handleRequest(request, ...rest),
      )
  }
  /** Makes all GET requests fail until the returned spy is restored. Saving still works. */
  const refuseLoads = () => {
    const handleRequest = getCurrentHandler()
    return vi
      .spyOn(app, 'fetch')
      .mockImplementation((request, ...rest) =>
        request.method === 'GET'
          ? Response.json({}, { status: 500 })
          : handleRequest(request, ...rest),
      )
  }
  /**
   * Makes all requests except GET requests fail until the returned spy is restored. The server
   * still carries out these requests.
   */
  const loseResponses = () => {
    const handleRequest = getCurrentHandler()
    return vi.spyOn(app, 'fetch').mockImplementation(async (request, ...rest) => {
      const response = await handleRequest(request, ...rest)
      if (request.method !== 'GET') throw new TypeError('Failed to fetch')
      return response
    })
  }
  /** Makes all responses look like cached ones until the returned spy is restored. */
  const respondFromCache = () => {
    const handleRequest = getCurrentHandler()
    return vi.spyOn(app, 'fetch').mockImplementation(async (request, ...rest) => {
      const response = await handleRequest(request, ...rest)
      response.headers.set(cachedResponseHeader, 'true')
      return response
    })
  }
  /**
   * Holds back the responses to addresses that contain this text. The returned function releases
   * them and waits until the page has rendered them.
   */
  const holdResponses = (text: string) => {
    const released = createDeferred()
    const handleRequest = getCurrentHandler()
    vi.spyOn(app, 'fetch').mockImplementation(async (request, ...rest) => {
      if (request.url.includes(text)) await released.promise
      return handleRequest(request, ...rest)
    })
    return () => {
      released.resolve()
      return act(() => new Promise((done) => setTimeout(done, 100)))
    }
  }
  /** Sets the scoring service's result for the learner's next recordings of this text. */
  const score = (reference_text: string, result: object) =>
    app.request('/local/scores', {
      method: 'POST',
      headers: { Authorization: `Bearer ${stored.get(accessTokenKey)}` },
      body: JSON.stringify({ reference_text, result }),
    })
  return {
    store,
    app,
    requests,
    goOffline,
    replaceResponse,
    refuseLoads,
    loseResponses,
    respondFromCache,
    holdResponses,
    score,
  }
}

/** Signs in with a demo account of the connected server. */
export async function signInAs(role: 'learner' | 'admin'): Promise<User> {
  const { data } = await apiClient.post<{ token: string; user: User }>('/login', {
    email: `${role}@example.com`,
    password: 'password',
  })
  stored.set(accessTokenKey, data.token)
  setUser(data.user)
  return data.user
}
