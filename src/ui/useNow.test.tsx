import { act, fireEvent, renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useNow } from './useNow'
import { useOnAppReturn } from './useOnAppReturn'

test('advances the time every minute and when the user returns to the app, and treats a new day as a return', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 23, 50) })
  onTestFinished(() => void vi.useRealTimers())
  const onReturn = vi.fn()
  const { result: now } = renderHook(() => {
    useOnAppReturn(onReturn)
    return useNow()
  })
  act(() => void vi.advanceTimersByTime(60_000))
  expect(now.current.getMinutes()).toBe(51)
  expect(onReturn).not.toHaveBeenCalled()
  act(() => void vi.advanceTimersByTime(10 * 60_000))
  expect(onReturn).toHaveBeenCalledOnce()

  // While the device sleeps, no timer runs.
  vi.setSystemTime(new Date(2026, 0, 6, 8))
  fireEvent(document, new Event('visibilitychange'))
  expect(now.current.getHours()).toBe(8)
  expect(onReturn).toHaveBeenCalledTimes(2)
})
