import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ignoreDoubleTap } from './action'

test('ignores the second tap of a double tap, but not a tap on another row', () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const remove = vi.fn()
  render(
    <button type="button" {...ignoreDoubleTap(remove)}>
      Xóa
    </button>,
  )
  const tap = (clientY: number) =>
    fireEvent.click(screen.getByRole('button'), { clientX: 300, clientY, detail: 1 })
  tap(100)
  vi.advanceTimersByTime(200)
  tap(104)
  expect(remove).toHaveBeenCalledTimes(1)
  tap(180)
  expect(remove).toHaveBeenCalledTimes(2)
  vi.advanceTimersByTime(600)
  tap(180)
  expect(remove).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
