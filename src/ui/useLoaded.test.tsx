/*
 * Checks which response may replace the visible data, and when a load starts without being asked
 * for. The tests hold responses back with deferred promises or count the calls of a mocked load
 * function, so that the order of events is fixed. New loads follow a changed query, a finished
 * save, data that was set during a request, or events that imitate a return to the app or to the
 * network. The last test covers `useAction` instead.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { assignRequestToLoad } from '@/api/cachedResponses'
import { trackSave } from '@/api/runningSaves'
import { createDeferred } from '@/testing/deferred'
import { useAction } from './action'
import { useLoaded, useLoadedOnce, useLoadedWithReset } from './useLoaded'

test('ignores outdated responses and keeps the data after a failure', async () => {
  const responses: Record<string, ReturnType<typeof createDeferred<string>>> = {
    a: createDeferred<string>(),
    b: createDeferred<string>(),
    c: createDeferred<string>(),
  }
  const { result, rerender } = renderHook(
    ({ search }) => useLoaded({ search }, (query) => responses[query.search]!.promise),
    { initialProps: { search: 'a' } },
  )
  rerender({ search: 'b' })
  await act(async () => responses.b!.resolve('rows of b'))
  // The response to the older query arrives last, and must not replace the rows of b.
  await act(async () => responses.a!.resolve('rows of a'))
  expect(result.current).toMatchObject({ data: 'rows of b', loading: false })

  rerender({ search: 'c' })
  expect(result.current.loading).toBe(true)
  await act(async () => responses.c!.reject(new Error('no')))
  await waitFor(() => expect(result.current.failure).toBeInstanceOf(Error))
  expect(result.current).toMatchObject({ data: 'rows of b', loading: false })
})

test('loads again when the data was changed during a request', async () => {
  const responses = [
    createDeferred<string[]>(),
    createDeferred<string[]>(),
    createDeferred<string[]>(),
  ]
  // The mock records a call before it runs this function, so the first call gets `responses[0]`.
  const load = vi.fn(() => responses[load.mock.calls.length - 1]!.promise)
  const { result } = renderHook(() => useLoaded(null, load))
  await act(async () => responses[0]!.resolve(['kept', 'deleted']))
  act(() => result.current.reload())
  act(() => result.current.setData(['kept']))
  await act(async () => responses[1]!.resolve(['kept', 'deleted']))
  // The second response still contains the deleted row, so it is dropped. `loading` stays true
  // because a third load has to bring rows that fit the change.
  expect(result.current).toMatchObject({ data: ['kept'], loading: true })
  await act(async () => responses[2]!.resolve(['kept', 'new']))
  expect(result.current).toMatchObject({ data: ['kept', 'new'], loading: false })
  expect(load).toHaveBeenCalledTimes(3)
})

test('loads again after a save that was running when the load started', async () => {
  const save = createDeferred<void>()
  // The save has to be tracked before the hook renders, so that it is already running when the
  // load starts.
  trackSave(save.promise)
  let name = 'old'
  const load = vi.fn(async () => name)
  const { result } = renderHook(() => useLoaded(null, load))
  await waitFor(() => expect(result.current.data).toBe('old'))
  name = 'saved'
  await act(async () => save.resolve())
  await waitFor(() => expect(result.current.data).toBe('saved'))
  expect(load).toHaveBeenCalledTimes(2)
})

test('returns no data of the previous query while the next one loads or after it fails', async () => {
  const load = async ({ key }: { key: string }) => {
    if (key === 'broken') throw new Error('no')
    return `logs of ${key}`
  }
  const { result, rerender } = renderHook(({ key }) => useLoadedWithReset({ key }, load), {
    initialProps: { key: 'a' },
  })
  await waitFor(() => expect(result.current.data).toBe('logs of a'))
  rerender({ key: 'broken' })
  // Checked without waiting, because the logs of a must be gone before the next request ends.
  expect(result.current.data).toBeUndefined()
  await waitFor(() => expect(result.current.failure).toBeInstanceOf(Error))
  expect(result.current.data).toBeUndefined()
})

test('loads again when the first request after a return to the app fails', async () => {
  document.dispatchEvent(new Event('visibilitychange'))
  // Only the first call fails, so the rows can only arrive if the hook loads again by itself.
  const load = vi.fn(async () => 'rows').mockRejectedValueOnce(new Error('no network yet'))
  const { result } = renderHook(() => useLoaded(null, load))
  // Waits longer than the default of one second, because the retry need not come at once.
  await waitFor(() => expect(result.current.data).toBe('rows'), { timeout: 2000 })
})

test('loads again when the device comes online, and retries if the first request still fails', async () => {
  const load = vi.fn(async () => {
    // The current call is already counted, so calls 1 and 2 fail and call 3 succeeds: the first
    // load, the one after the online event, and its retry.
    if (load.mock.calls.length < 3) throw new Error('no network')
    return 'rows'
  })
  const { result } = renderHook(() => useLoaded(null, load))
  await waitFor(() => expect(result.current.failure).toBeInstanceOf(Error))
  expect(load).toHaveBeenCalledTimes(1)
  act(() => void window.dispatchEvent(new Event('online')))
  await waitFor(() => expect(result.current.data).toBe('rows'))
  expect(load).toHaveBeenCalledTimes(3)
})

test('replaces a cached response when the device comes online, unless the data is the same', async () => {
  // The first two responses count as cached and the third as new.
  const responseKinds = ['kept', 'kept', 'new']
  let rows = ['old']
  const load = vi.fn(async () => {
    if (responseKinds.shift() === 'kept') assignRequestToLoad()(true)
    // Returns a new array each time, so that `toBe` can tell whether the hook kept its old data or
    // took an equal copy.
    return [...rows]
  })
  const { result } = renderHook(() => useLoaded(null, load))
  await waitFor(() => expect(result.current.data).toEqual(['old']))
  const { data } = result.current
  const goOnline = () => act(async () => void window.dispatchEvent(new Event('online')))
  await goOnline()
  expect(load).toHaveBeenCalledTimes(2)
  expect(result.current).toMatchObject({ loading: false, failure: undefined })
  expect(result.current.data).toBe(data)

  rows = ['new']
  await goOnline()
  expect(result.current.data).toEqual(['new'])
  // The visible data is no longer a cached response, so this event must not cause a fourth load.
  await goOnline()
  expect(load).toHaveBeenCalledTimes(3)
})

test('does not replace the data of a running session', async () => {
  const save = createDeferred<void>()
  trackSave(save.promise)
  const load = vi.fn(async () => {
    // A cached response would make `useLoaded` load again when the device comes online. Here
    // neither that nor the finished save may do so.
    assignRequestToLoad()(true)
    return load.mock.calls.length
  })
  const { result } = renderHook(() => useLoadedOnce(null, load))
  await waitFor(() => expect(result.current.data).toBe(1))
  await act(async () => save.resolve())
  await act(async () => void window.dispatchEvent(new Event('online')))
  expect(load).toHaveBeenCalledTimes(1)
  // A reload that is asked for still works, and the second call returns 2.
  act(() => result.current.reload())
  await waitFor(() => expect(result.current.data).toBe(2))
})

test('reports a failure only once, and not for automatic reloads', async () => {
  const failure = new Error('no network')
  const load = vi.fn(async (): Promise<string[]> => {
    throw failure
  })
  const onFailure = vi.fn()
  const { result } = renderHook(() => useLoaded(null, load, onFailure))
  await waitFor(() => expect(onFailure).toHaveBeenCalledWith(failure))
  await act(async () => void window.dispatchEvent(new Event('online')))
  // The online event did cause a second load, which failed too, but `onFailure` must not hear of
  // it.
  expect(load).toHaveBeenCalledTimes(2)
  expect(onFailure).toHaveBeenCalledOnce()

  act(() => result.current.reload())
  // The caller of `waitUntilLoaded` shows the error, so `onFailure` isn't called.
  expect(await result.current.waitUntilLoaded()).toBe(failure)
  expect(onFailure).toHaveBeenCalledOnce()
})

test('reports the failure of a new query when the device comes online at the same time', async () => {
  const load = vi.fn(async ({ key }: { key: string }) => {
    if (key === 'broken') throw new Error('no')
    // The cached response gives the hook a reason to load again when the device comes online.
    assignRequestToLoad()(true)
    return 'rows'
  })
  const { result, rerender } = renderHook(({ key }) => useLoadedWithReset({ key }, load), {
    initialProps: { key: 'a' },
  })
  await waitFor(() => expect(result.current.data).toBe('rows'))
  rerender({ key: 'broken' })
  // The load of the broken key is already running when this event arrives. The event must neither
  // start a third load nor silence the failure, as it would for an automatic reload.
  act(() => void window.dispatchEvent(new Event('online')))
  await waitFor(() => expect(result.current.loading).toBe(false))
  expect(load).toHaveBeenCalledTimes(2)
  expect(result.current.failure).toBeInstanceOf(Error)
})

test('ignores a second call while an action is running', async () => {
  const finished = createDeferred<void>()
  let runs = 0
  const { result } = renderHook(() =>
    useAction(async () => {
      runs += 1
      await finished.promise
    }),
  )
  // Both calls happen before React renders again, so they use the function of the same render, in
  // which the action isn't running yet.
  act(() => {
    void result.current[0]()
    void result.current[0]()
  })
  expect([runs, result.current[1]]).toEqual([1, true])
  await act(async () => finished.resolve())
  expect(result.current[1]).toBe(false)
})
