import { afterEach, expect, test, vi } from 'vitest'
import { toFormData } from '@/api/forms'
import { path } from '@/api/request'
import { type Incoming, transport } from '@/api/transport'
import { announceUserChange } from '@/session/userChange'
import { createDeferred } from '@/testing/deferred'
import { postOnce } from './postOnce'

afterEach(() => vi.useRealTimers())

const importFile = (name: string) =>
  postOnce(path`/import`, null, toFormData([['file', new File(['[]'], name, { lastModified: 1 })]]))

test('sends an equal request again only after the response, after ten minutes or for another user', async () => {
  vi.useFakeTimers()
  const response = createDeferred<Incoming>()
  const send = vi.spyOn(transport, 'send').mockImplementation(async ({ method }) => {
    if (method === 'POST') return response.promise
    return { status: 200, headers: '', body: '{}' } // the server isn't silent
  })
  const countPosts = () => send.mock.calls.filter(([{ method }]) => method === 'POST').length

  const calls = [importFile('a.json'), importFile('a.json'), importFile('b.json')]
  await vi.advanceTimersByTimeAsync(9 * 60_000)
  calls.push(importFile('a.json'))
  await vi.advanceTimersByTimeAsync(0)
  expect(countPosts()).toBe(2)

  await vi.advanceTimersByTimeAsync(60_000)
  calls.push(importFile('a.json'))
  await vi.advanceTimersByTimeAsync(0)
  expect(countPosts()).toBe(3)

  await announceUserChange()
  const callsOfNextUser = [importFile('a.json'), importFile('a.json')]
  await vi.advanceTimersByTimeAsync(0)
  expect(countPosts()).toBe(4)

  const showResult = vi.fn()
  for (const call of calls) void call.then(showResult)
  response.resolve({ status: 200, headers: '', body: '{"count":2}' })
  expect(await Promise.all(callsOfNextUser)).toEqual(Array(2).fill({ count: 2 }))
  await importFile('a.json')
  expect(countPosts()).toBe(5)
  expect(showResult).not.toHaveBeenCalled()
})
