import { createEvent, fireEvent } from '@testing-library/react'

/**
 * Double-clicks as browsers do: if the first click removes a row, the second one reaches the button that has moved into
 * its place. `user.dblClick` would send both to the removed button.
 */
export function doubleClickInPlace(findButton: () => HTMLElement) {
  const { timeStamp } = new Event('click')
  for (const detail of [1, 2]) {
    const button = findButton()
    const click = createEvent.click(button, { detail })
    Object.defineProperty(click, 'timeStamp', { value: timeStamp }) // a busy machine renders slowly between the clicks
    fireEvent.pointerDown(button, { pointerType: 'mouse' }) // without this event, dialogs ignore a click outside
    fireEvent(button, click)
  }
}
