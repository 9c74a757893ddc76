import { afterEach, expect, test, vi } from 'vitest'
import { trackSave, waitForSavesOf } from './runningSaves'

afterEach(() => vi.useRealTimers())

test.each([
  ['the same page', '/admin/tasks', '/tasks/5', true],
  ['the page of the list', '/admin/tasks/5', '/tasks/5', true],
  ['a page below', '/admin', '/tasks/5', true],
  ['another record', '/admin/tasks', '/tasks/15', false],
  ['a record of another kind with the same id', '/admin/task-groups', '/task-groups/5', false],
])('waits a minute for a save from %s: %s, %s', async (_, page, url, isWaiting) => {
  vi.useFakeTimers()
  window.history.replaceState(null, '', '/admin/tasks')
  let end = () => {}
  trackSave(new Promise<void>((resolve) => (end = resolve)), url)
  window.history.replaceState(null, '', page)
  const onEnd = vi.fn()
  void waitForSavesOf(5).then(onEnd)
  await vi.advanceTimersByTimeAsync(59_000)
  expect(onEnd).toHaveBeenCalledTimes(isWaiting ? 0 : 1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(onEnd).toHaveBeenCalledOnce()
  end()
})
