/**
 * Milliseconds between the clicks of a double click. Browsers allow more, and so count steady presses
 * on purpose as double clicks, too.
 */
export const doublePressTime = 300

let lastPress = { time: -Infinity, x: 0, y: 0 }
let isKeyHeld = false
let isRepeated = false

/**
 * Compares the time with the last press that wasn't ignored, so that somebody who presses fast on purpose
 * gets on. Compares the place, too, because some phones report a double tap as two single clicks.
 */
function notePress({ target, detail, timeStamp: time, clientX: x, clientY: y }: MouseEvent) {
  const isByKey = detail === 0
  const hasPlace = x > 0 || y > 0 // a press by a screen reader may have none
  const isSamePlace = hasPlace && Math.hypot(x - lastPress.x, y - lastPress.y) < 20
  const isDoubleClick = (detail > 1 || isSamePlace) && time - lastPress.time < doublePressTime
  // A click on a label is followed at once by a click on its checkbox.
  const isCheckbox = target instanceof HTMLInputElement
  isRepeated = isByKey ? isKeyHeld : isDoubleClick && !isCheckbox
  if (isRepeated) setTimeout(() => (isRepeated = false)) // after the handlers of this click
  else lastPress = { time, x, y }
}
const noteKey = ({ repeat }: KeyboardEvent) => void (isKeyHeld = repeat)

window.addEventListener('click', notePress, true)
window.addEventListener('keydown', noteKey, true)
window.addEventListener('keyup', noteKey, true)

/**
 * Whether the running code handles the second click of a double click, or a click by a key that is held
 * down.
 */
export const isRepeatedPress = () => isRepeated

/**
 * Returns a click handler that ignores double presses and a held key. Use it for a button whose place
 * another one takes after a press, such as the next exercise's. Buttons with `useAction` don't need it.
 */
export const ignoreDoublePress = (press: () => unknown) => () => {
  if (!isRepeatedPress()) press()
}
