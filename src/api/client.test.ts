import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { respondWith } from '@/testing/responses'
import { accessTokenKey, apiClient } from './client'
import { cachedResponseHeader, loadWithCacheInfo } from './cachedResponses'
import { del, fieldErrors, get, getFile, getRecord, path, post } from './request'

afterEach(() => vi.restoreAllMocks())

test('encodes each value in a path as one segment, and rejects "..", "." and empty values', async () => {
  expect(String(path`/vocabularies/word/${'a/b?c'}`)).toBe('/vocabularies/word/a%2Fb%3Fc')
  expect(String(path`${path`/admin/users`}/${7}`)).toBe('/admin/users/7')
  for (const word of ['..', '.', '']) {
    await expect(get(path`/vocabularies/word/${word}`, null)).rejects.toThrow(
      'Invalid path segment',
    )
  }
})

test('sends the access token to the API only', async () => {
  localStorage.setItem(accessTokenKey, 'secret')
  const headers: Record<string, string | null> = {}
  respondWith((request) => {
    headers[request.url] = request.headers.get('Authorization')
    return Response.json({})
  })
  await apiClient.get('/user', { params: { all: true, none: null } })
  await apiClient.get('http://localhost:3000/api/user')
  await apiClient.get('http://localhost:3000/apiary')
  await apiClient.get('https://elsewhere.example/api/user')
  expect(headers).toEqual({
    'http://localhost:3000/api/user?all=true': 'Bearer secret',
    'http://localhost:3000/api/user': 'Bearer secret',
    'http://localhost:3000/apiary': null,
    'https://elsewhere.example/api/user': null,
  })
})

test('creates a failure that contains the response, but no password or token of the request', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  respondWith(() => Response.json({ errors: { name: 'taken' } }, { status: 422 }))
  localStorage.setItem(accessTokenKey, 'secret')

  const failure = await post(path`/x`, 'Error saving:', { password: 'hidden' }).catch(
    (f: unknown) => f,
  )
  expect(failure).toMatchObject({ response: { status: 422, data: { errors: { name: 'taken' } } } })
  expect(fieldErrors(failure)).toEqual({ name: ['taken'] })
  expect(log).toHaveBeenCalledWith('Error saving:', failure)
  expect(JSON.stringify(failure, Object.getOwnPropertyNames(failure))).not.toMatch(/secret|hidden/)
})

test.each([
  ['a lost response', () => Promise.reject(new TypeError('Failed to fetch'))],
  [
    'the service worker’s offline response',
    () => Response.json({ error: '', offline: true }, { status: 503 }),
  ],
  ['a web page', () => new Response('\n<!doctype html><p>Wi-Fi')],
  ['a proxy’s error page', () => new Response('<h1>Sign in first</h1>', { status: 403 })],
])('treats %s as a "Network Error" without a response', async (_name, createResponse) => {
  respondWith(createResponse)
  await expect(post(path`/x`, null)).rejects.toMatchObject({
    message: 'Network Error',
    response: undefined,
  })
})

test('does not end a long request while a busy proxy responds instead of the API', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const generation = createDeferred<Response>()
  respondWith(({ method }) =>
    method === 'POST' ? generation.promise : new Response('<h1>Bad Gateway</h1>', { status: 502 }),
  )
  const request = post(path`/admin/exams/generate`, null)
  await vi.advanceTimersByTimeAsync(60_000)
  generation.resolve(Response.json({ data: 1 }))
  expect(await request).toEqual({ data: 1 })
})

test('recognises cached responses, and rejects them if the caller requires a fresh one', async () => {
  respondWith(({ url }) =>
    Response.json(
      { data: 1 },
      { headers: url.endsWith('/fresh') ? {} : { [cachedResponseHeader]: 'true' } },
    ),
  )
  // Both requests run at the same time, and only the first one gets a cached response.
  const loads = [path`/x`, path`/fresh`].map((url) => loadWithCacheInfo(() => get(url, null)))
  void get(path`/x`, null) // belongs to no load
  expect(await Promise.all(loads)).toEqual([
    { data: { data: 1 }, isCached: true },
    { data: { data: 1 }, isCached: false },
  ])
  await expect(get(path`/x`, null, undefined, { requireFresh: true })).rejects.toMatchObject({
    message: 'Network Error',
    response: undefined,
  })
})

test('returns a record unchanged, and fails like a 404 if the response contains none', async () => {
  const reward = { id: 1, metadata: { 1: { en: 'One' }, 2: { en: 'Two' } }, note: null }
  respondWith(() => Response.json({ data: reward }))
  expect(await getRecord(path`/x`, null)).toEqual({ data: reward })
  for (const data of [null, [], {}, undefined]) {
    respondWith(() => Response.json({ data }))
    await expect(getRecord(path`/x`, null)).rejects.toMatchObject({ response: { status: 404 } })
  }
})

test('sends a body as JSON or as form data, as the endpoint requires', async () => {
  const bodies: unknown[] = []
  respondWith(async (request) => {
    const type = request.headers.get('Content-Type') ?? ''
    bodies.push(type.includes('json') ? await request.json() : [...(await request.formData())])
    return Response.json({})
  })
  await del(path`/fcm-tokens`, null, { token: 't' })
  await post(
    path`/lessons-progress`,
    null,
    { lesson_id: 3, studied_items: [{ id: 1 }] },
    { headers: { 'Content-Type': 'multipart/form-data' } },
  )
  expect(bodies).toEqual([
    { token: 't' },
    [
      ['lesson_id', '3'],
      ['studied_items[0][id]', '1'],
    ],
  ])
})

test.each([
  ['attachment; filename="my words.xlsx"; size=3', 'my words.xlsx'],
  ["attachment; filename*=UTF-8''x.xlsx; filename=words.xlsx", 'words.xlsx'],
  ['attachment', ''],
])('names a downloaded file after the response header: %s', async (header, name) => {
  respondWith(() => new Response('abc', { headers: { 'Content-Disposition': header } }))
  const file = await getFile(path`/x`, null)
  expect([file.name, await file.text()]).toEqual([name, 'abc'])
})

test('downloads an HTML file that the server sends as an attachment', async () => {
  const headers = {
    'Content-Type': 'text/html',
    'Content-Disposition': 'attachment; filename=a.html',
  }
  respondWith(() => new Response('<p>Notes', { headers }))
  expect(await (await getFile(path`/x`, null)).text()).toBe('<p>Notes')
})
