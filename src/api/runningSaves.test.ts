import { afterEach, expect, test, vi } from 'vitest'
import { trackSave, waitForSavesOf } from './runningSaves'

afterEach(() => vi.useRealTimers())

test.each([
  ['a minute', 'the same page', '/admin/tasks', '/tasks/5'],
  ['a minute', 'the record’s own page', '/admin/tasks/5', '/tasks/5'],
  ['a minute', 'another page, sent after leaving the form', '/admin/leads', '/admin/tasks/5'],
  ['no time', 'the same page for another record', '/admin/tasks', '/tasks/15'],
  ['no time', 'another page for another record with this id', '/admin/leads', '/admin/leads/5'],
])('waits %s for a save from %s', async (limit, _, page, url) => {
  vi.useFakeTimers()
  window.history.replaceState(null, '', page)
  let endSave = () => {}
  trackSave(new Promise<void>((resolve) => (endSave = resolve)), url)
  window.history.replaceState(null, '', '/admin/tasks')
  const onEnd = vi.fn()
  void waitForSavesOf(5).then(onEnd)
  await vi.advanceTimersByTimeAsync(59_000)
  const hasEnded = onEnd.mock.calls.length > 0
  await vi.advanceTimersByTimeAsync(1000)
  endSave()
  expect(hasEnded).toBe(limit === 'no time')
  expect(onEnd).toHaveBeenCalledOnce()
})
