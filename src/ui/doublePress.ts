/**
 * Ignores double presses in the whole client: the second click of a double click, and the clicks by a held Enter
 * key. Otherwise, they would undo what the first press did, or press another button that has just appeared in the same
 * place.
 *
 * Some buttons are pressed fast on purpose. They, or an element around them, have an attribute:
 * - `data-fast-presses="all"`: buttons that go on by a step, add a row or start a recording again, and the letters and
 *   shots of games
 * - `data-fast-presses="touch"`: words that move closer together after each press. Fast taps on two of them can be in the same
 *   place, but a double click with the mouse still presses only one.
 */
export function ignoreDoublePresses() {
  // These listeners run before those of the pressed button.
  window.addEventListener('pointerdown', rememberPointer, true)
  window.addEventListener('mousedown', keepFocus, true)
  window.addEventListener('click', checkPress, true)
  window.addEventListener('keydown', checkKey, true)
  window.addEventListener('keyup', checkKey, true)
}

/**
 * The longest time between the clicks of a double click, in milliseconds. Buttons such as "Next" are also
 * pressed fast on purpose, so the time is shorter if the button still has the same label.
 */
const doubleClickTime = { sameLabel: 300, newLabel: 400 }

const getLabel = (target: Element) => {
  const button = target.closest('button, a')
  return button?.getAttribute('aria-label') ?? button?.textContent ?? ''
}

/** The type of the last pointer that was pressed. The clicks themselves don't say it: on iPhones, they come from a "mouse". */
let pointerType = 'mouse'
const rememberPointer = (event: PointerEvent) => void (pointerType = event.pointerType)

let lastPress = { time: -Infinity, x: 0, y: 0, label: '' }
let isEnterHeld = false
/** The page's scroll position after the last press has moved its button away. */
let scrollAfterMove: number | undefined

/** The pause between presses after which they no longer count as repeated, in milliseconds. */
const longestRepeatPause = 1500

/**
 * Call this if a press has moved its button away, for example by scrolling. People who press such a button several times
 * would hit another one, so further presses at the same place are ignored until there is a pause or the user scrolls back
 * down.
 */
export const noteMovedButton = () => void (scrollAfterMove = window.scrollY)
const isButtonAway = () => scrollAfterMove !== undefined && window.scrollY - scrollAfterMove < 20

// Only Enter clicks again while it is held. Other held keys must not block the clicks of a screen reader.
const checkKey = ({ key, repeat }: KeyboardEvent) => void (isEnterHeld = repeat && key === 'Enter')

/**
 * Whether a mouse event belongs to a double press. The time is measured since the last click that wasn't ignored, so that
 * fast presses on purpose aren't all ignored.
 */
function isDoublePress(event: MouseEvent) {
  const { detail, timeStamp: time, clientX: x, clientY: y } = event
  const target = event.target as Element
  const isByKey = detail === 0
  const isByTouch = !isByKey && pointerType !== 'mouse'

  const longestPause =
    doubleClickTime[getLabel(target) === lastPress.label ? 'sameLabel' : 'newLabel']
  const isFast = time - lastPress.time < longestPause
  const isNear = !isByKey && Math.hypot(x - lastPress.x, y - lastPress.y) < 20
  if (isButtonAway() && isNear && time - lastPress.time < longestRepeatPause) return true
  // Phones also report fast taps on two neighbouring buttons as a double click, and some report a double tap as two
  // single clicks.
  const isInSamePlace = isByTouch ? isNear : detail > 1

  const acceptedPresses = target.closest<HTMLElement>('[data-fast-presses]')?.dataset.fastPresses
  const isOnPurpose =
    !isByKey && (acceptedPresses === 'all' || (acceptedPresses === 'touch' && isByTouch))
  // A click on a label is followed at once by a click on its checkbox.
  const isOnInput = target.closest('input, label') !== null
  return (isByKey ? isEnterHeld : isFast && isInSamePlace) && !isOnPurpose && !isOnInput
}

function checkPress(event: MouseEvent) {
  const { timeStamp: time, clientX: x, clientY: y } = event
  if (isDoublePress(event)) {
    event.preventDefault()
    event.stopPropagation()
    if (isButtonAway()) lastPress.time = time
  } else {
    lastPress = { time, x, y, label: getLabel(event.target as Element) }
    scrollAfterMove = undefined
  }
}

/**
 * Lets the second press leave the focus where it is, because the first may have moved it to a text field. A double click
 * that didn't begin on a button selects a word.
 */
function keepFocus(event: MouseEvent) {
  if (lastPress.label && isDoublePress(event)) event.preventDefault()
}
