import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useAction } from './action'
import { ignoreDoublePress } from './doublePress'

const press = vi.fn()
const NextButton = () => (
  <button type="button" onClick={ignoreDoublePress(press)}>
    Tiếp
  </button>
)
function SaveButton() {
  const [save] = useAction(async () => press())
  return (
    <button type="button" onClick={save}>
      Lưu
    </button>
  )
}

let startTime = 0

/** Clicks the button, and returns how often it has acted so far. */
async function click(time: number, { detail = 1, clientY = 100, pointerType = 'touch' } = {}) {
  const button = screen.getByRole('button')
  const event = createEvent.click(button, { detail, clientX: 300, clientY })
  Object.defineProperty(event, 'timeStamp', { value: startTime + time })
  Object.defineProperty(event, 'pointerType', { value: pointerType })
  fireEvent(button, event)
  await new Promise((resolve) => setTimeout(resolve))
  return press.mock.calls.length
}

test.each([
  ['ignoreDoublePress', NextButton],
  ['useAction', SaveButton],
])('ignores double presses with %s', async (_name, TestedButton) => {
  press.mockClear()
  startTime += 10_000
  render(<TestedButton />)
  expect(await click(1000)).toBe(1)
  expect(await click(1160, { detail: 2 })).toBe(1)
  // Fast presses on purpose
  expect(await click(1400, { detail: 3 })).toBe(2)
  expect(await click(1750, { detail: 4 })).toBe(3)
  // A phone can report a double tap as two single clicks.
  expect(await click(1900)).toBe(3)
  expect(await click(1950, { clientY: 180 })).toBe(4) // another row
  // The button has changed its meaning, so the second click of a slow double click was meant for the old one.
  screen.getByRole('button').textContent = 'Hoàn thành'
  expect(await click(2330, { detail: 2, clientY: 180, pointerType: 'mouse' })).toBe(4)
  expect(await click(2750, { detail: 3, clientY: 180, pointerType: 'mouse' })).toBe(5)
  // In a list of words to put in order, the next word has moved to the place of the pressed one.
  screen.getByRole('button').textContent = 'learn'
  expect(await click(3080, { clientY: 180 })).toBe(6)

  const button = screen.getByRole('button')
  fireEvent.keyDown(button, { key: 'Enter', repeat: true })
  expect(await click(4000, { detail: 0 })).toBe(6)
  fireEvent.keyUp(button, { key: 'Enter' })
  expect(await click(4100, { detail: 0 })).toBe(7)
})
