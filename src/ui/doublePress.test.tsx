import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ignoreDoubleStep, ignoreDoubleTap } from './action'

function renderButton(press: () => unknown, ignoreDouble: (press: () => unknown) => object) {
  render(
    <button type="button" {...ignoreDouble(press)}>
      Tiếp
    </button>,
  )
  const button = screen.getByRole('button')
  return (timeStamp: number, { detail = 1, clientY = 100 }) => {
    const event = createEvent.click(button, { detail, clientX: 300, clientY })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    fireEvent(button, event)
  }
}

test('ignores the second click of a double click, but not steady clicks on purpose', () => {
  const skip = vi.fn()
  const click = renderButton(skip, ignoreDoubleStep)
  click(1000, { detail: 1 })
  click(1160, { detail: 2 })
  expect(skip).toHaveBeenCalledTimes(1)
  click(1400, { detail: 3 })
  click(1750, { detail: 4 })
  expect(skip).toHaveBeenCalledTimes(3)
})

test('ignores the second tap of a double tap, but not a tap on another row or a later one', () => {
  const remove = vi.fn()
  const tap = renderButton(remove, ignoreDoubleTap)
  tap(1000, { clientY: 100 })
  tap(1200, { clientY: 104 })
  expect(remove).toHaveBeenCalledTimes(1)
  tap(1250, { clientY: 180 })
  expect(remove).toHaveBeenCalledTimes(2)
  tap(1700, { clientY: 180, detail: 2 })
  expect(remove).toHaveBeenCalledTimes(3)
})
