import { flushSync } from 'react-dom'

/**
 * Renders a change, and scrolls the page by as much as the change has moved the pressed element. The next press at the
 * same place then hits what the user sees there. Returns by how many pixels the page should still scroll, but can't.
 * Browsers round scroll positions, so a difference of less than a pixel doesn't count.
 */
export function keepInPlace(element: Element, change: () => void) {
  const getTop = () => element.getBoundingClientRect().top
  const oldTop = getTop()
  flushSync(change)
  if (!element.isConnected) return 0
  window.scrollBy(0, getTop() - oldTop)
  return Math.trunc(getTop() - oldTop)
}
