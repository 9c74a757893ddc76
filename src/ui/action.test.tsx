import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ignoreDoublePress, ignoreDoubleTap, quickStepTime } from './action'

test('ignores the second click of a double click, but not quick clicks on purpose', () => {
  const openNext = vi.fn()
  render(
    <button type="button" {...ignoreDoublePress(openNext, quickStepTime)}>
      Tiếp
    </button>,
  )
  const button = screen.getByRole('button')
  const click = (detail: number, timeStamp: number) => {
    const event = createEvent.click(button, { detail })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    fireEvent(button, event)
  }
  click(1, 1000)
  click(2, 1160)
  expect(openNext).toHaveBeenCalledTimes(1)
  click(3, 1400)
  click(4, 1750)
  expect(openNext).toHaveBeenCalledTimes(3)
})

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
