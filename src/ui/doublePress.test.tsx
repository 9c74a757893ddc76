import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { noteMovedButton } from './doublePress'

const press = vi.fn()
let startTime = 0

interface Click {
  detail?: number
  clientY?: number
  pointerType?: string
}

function send(
  type: 'click' | 'mouseDown',
  target: HTMLElement,
  time: number,
  { detail = 1, clientY = 100, pointerType = 'touch' }: Click = {},
) {
  fireEvent.pointerDown(target, { pointerType })
  const event = createEvent[type](target, { detail, clientX: 300, clientY })
  Object.defineProperty(event, 'timeStamp', { value: startTime + time })
  fireEvent(target, event)
  return event
}

/** Renders a button, and returns a function that clicks it and returns how often it has acted so far. */
function renderButton(attributes?: { 'data-fast-presses': string }) {
  press.mockClear()
  startTime += 10_000
  render(
    <div {...attributes}>
      <button type="button" onClick={press}>
        Tiếp
      </button>
    </div>,
  )
  const button = screen.getByRole('button')
  const click = (time: number, options?: Click) => {
    send('click', button, time, options)
    return press.mock.calls.length
  }
  return { button, click }
}

test('ignores double presses, but no fast presses on purpose', () => {
  const { button, click } = renderButton()
  expect(click(1000)).toBe(1)
  expect(click(1160, { detail: 2 })).toBe(1)
  // Fast presses on purpose
  expect(click(1400, { detail: 3 })).toBe(2)
  expect(click(1750, { detail: 4 })).toBe(3)
  // A phone can report a double tap as two single clicks, and two taps on neighbouring rows as a double click.
  expect(click(1900)).toBe(3)
  expect(click(1950, { detail: 2, clientY: 180 })).toBe(4)
  // The button has changed its meaning, so the second click of a slow double click was meant for the old one.
  button.textContent = 'Hoàn thành'
  expect(click(2330, { detail: 2, clientY: 180 })).toBe(4)
  expect(click(2750, { detail: 3, clientY: 180 })).toBe(5)
  // With a mouse, the browser decides.
  expect(click(2900, { detail: 2, clientY: 190, pointerType: 'mouse' })).toBe(5)

  fireEvent.keyDown(button, { key: 'Enter', repeat: true })
  expect(click(4000, { detail: 0 })).toBe(5)
  fireEvent.keyUp(button, { key: 'Enter' })
  expect(click(4100, { detail: 0 })).toBe(6)
  // A screen reader clicks while another key is held.
  fireEvent.keyDown(button, { key: 'Control', repeat: true })
  expect(click(4200, { detail: 0 })).toBe(7)
})

test.each([
  ['all', [1, 2, 3]],
  ['touch', [1, 2, 2]],
])('accepts fast presses where they are usual (%s)', (accepted, counts) => {
  const { button, click } = renderButton({ 'data-fast-presses': accepted })
  const [first, second, third] = counts
  expect(click(1000)).toBe(first)
  expect(click(1150)).toBe(second)
  expect(click(1300, { detail: 2, pointerType: 'mouse' })).toBe(third)
  fireEvent.keyDown(button, { key: 'Enter', repeat: true })
  expect(click(3000, { detail: 0 })).toBe(third)
  fireEvent.keyUp(button, { key: 'Enter' })
})

test('ignores repeated presses at the place of a button that has moved away, until there is a pause or the user scrolls back down', () => {
  const { click } = renderButton({ 'data-fast-presses': 'all' })
  expect(click(1000)).toBe(1)
  noteMovedButton()
  expect(click(2000)).toBe(1)
  expect(click(3000, { pointerType: 'mouse' })).toBe(1)
  expect(click(3100, { clientY: 180 })).toBe(2) // at another place
  noteMovedButton()
  expect(click(4000, { detail: 0 })).toBe(3) // with the keyboard
  noteMovedButton()
  expect(click(6000)).toBe(4)
  noteMovedButton()
  vi.spyOn(window, 'scrollY', 'get').mockReturnValue(400)
  expect(click(7000)).toBe(5)
})

test('leaves the focus where the first press has moved it, but lets a double click select a word', () => {
  const { button } = renderButton()
  for (const [target, isFocusKept] of [
    [button, true],
    [document.body, false],
  ] as const) {
    startTime += 10_000
    expect(send('mouseDown', target, 0).defaultPrevented).toBe(false)
    send('click', target, 50)
    expect(send('mouseDown', target, 200, { detail: 2 }).defaultPrevented).toBe(isFocusKept)
  }
})
