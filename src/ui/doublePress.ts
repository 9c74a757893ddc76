/**
 * The longest time between the clicks of a double click, in milliseconds. The time is shorter where people also press
 * fast on purpose: on a button that still has the same label, such as "Next", and by touch, such as on the words of a
 * sentence, which move closer together after each tap.
 */
const doubleClickTime = { usual: 400, whereFast: 300 }

const getLabel = (target: EventTarget | null) => {
  const button = (target as Element).closest?.('button, a')
  return button?.getAttribute('aria-label') ?? button?.textContent ?? ''
}

let lastPress = { time: -Infinity, x: 0, y: 0, label: '' }
let isKeyHeld = false
let isDouble = false

/**
 * Checks whether a click is a double press. It measures the time since the last click that wasn't
 * ignored, so that fast presses on purpose aren't all ignored.
 */
function checkPress(event: MouseEvent) {
  const { target, detail, timeStamp: time, clientX: x, clientY: y } = event
  const isByKey = detail === 0
  // Some phones report a double tap as two single clicks.
  const isByTouch = (event as PointerEvent).pointerType !== 'mouse' && (x > 0 || y > 0)
  const isSecondTap = isByTouch && Math.hypot(x - lastPress.x, y - lastPress.y) < 20
  const label = getLabel(target)
  const isOftenFast = isByTouch || label === lastPress.label
  const longestPause = doubleClickTime[isOftenFast ? 'whereFast' : 'usual']
  const isDoubleClick = (detail > 1 || isSecondTap) && time - lastPress.time < longestPause
  // A click on a label is followed at once by a click on its checkbox.
  const isOnInput = target instanceof HTMLInputElement
  isDouble = isByKey ? isKeyHeld : isDoubleClick && !isOnInput
  if (isDouble) setTimeout(() => (isDouble = false)) // after the handlers of this click
  else lastPress = { time, x, y, label }
}
const checkKey = ({ repeat }: KeyboardEvent) => void (isKeyHeld = repeat)

// These listeners run before those of the pressed button.
window.addEventListener('click', checkPress, true)
window.addEventListener('keydown', checkKey, true)
window.addEventListener('keyup', checkKey, true)

/**
 * Whether the running code handles a double press: the second click of a double click, or a click by a
 * key that is held down.
 */
export const isDoublePress = () => isDouble

/**
 * Returns a click handler that ignores double presses, for a button that another one replaces in
 * the same place, such as "Next". Buttons with `useAction` don't need it.
 */
export const ignoreDoublePress = (press: () => unknown) => () => {
  if (!isDoublePress()) press()
}
