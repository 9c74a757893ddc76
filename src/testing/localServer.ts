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

/** A fresh local server that answers the API client inside the test's own process. */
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
  /** What answers now: a second spy on the same method would call itself. */
  const serving = () =>
    (vi.isMockFunction(app.fetch) && app.fetch.getMockImplementation()) || app.fetch
  const goOffline = () => vi.spyOn(app, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  /** Answers the requests to one path in the server's place, until the spy it returns is restored. */
  const answer = (path: string, status: number, body: unknown = {}) => {
    const serve = serving()
    return vi
      .spyOn(app, 'fetch')
      .mockImplementation((request, ...rest) =>
        new URL(request.url).pathname === `/api${path}`
          ? Response.json(body, { status })
          : serve(request, ...rest),
      )
  }
  /** From now on what is saved arrives, but nothing can be loaded, until the spy it returns is restored. */
  const refuseLoads = () => {
    const serve = serving()
    return vi
      .spyOn(app, 'fetch')
      .mockImplementation((request, ...rest) =>
        request.method === 'GET' ? Response.json({}, { status: 500 }) : serve(request, ...rest),
      )
  }
  /** From now on what is sent is done, but its answer gets lost, until the spy it returns is restored. */
  const loseResponses = () => {
    const serve = serving()
    return vi.spyOn(app, 'fetch').mockImplementation(async (request, ...rest) => {
      const done = await serve(request, ...rest)
      if (request.method !== 'GET') throw new TypeError('Failed to fetch')
      return done
    })
  }
  /**
   * Holds back the answers to addresses with this text in them. The function it returns lets them go, and
   * waits until they have done what they do to the page.
   */
  const hold = (text: string) => {
    const released = createDeferred()
    const serve = serving()
    vi.spyOn(app, 'fetch').mockImplementation(async (request, ...rest) => {
      if (request.url.includes(text)) await released.promise
      return serve(request, ...rest)
    })
    return () => {
      released.resolve()
      return act(() => new Promise((done) => setTimeout(done, 100)))
    }
  }
  /** What the scoring service makes of the signed-in learner's next recordings of this text. */
  const score = (reference_text: string, result: object) =>
    app.request('/local/scores', {
      method: 'POST',
      headers: { Authorization: `Bearer ${stored.get(accessTokenKey)}` },
      body: JSON.stringify({ reference_text, result }),
    })
  return { store, app, requests, goOffline, answer, refuseLoads, loseResponses, hold, score }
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
