import {
  type KeyboardEvent,
  type MouseEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'

/**
 * Returns a handler that ignores further calls while `action` is running, and whether it is
 * running.
 */
export function useAction<Args extends unknown[]>(
  action: (...args: Args) => Promise<void>,
): [run: (...args: Args) => Promise<void>, busy: boolean] {
  const [busy, setBusy] = useState(false)
  const isRunning = useRef(false)
  const latestAction = useRef(action)
  latestAction.current = action

  const run = useCallback(async (...args: Args) => {
    if (isRunning.current) return
    isRunning.current = true
    setBusy(true)
    try {
      await latestAction.current(...args)
    } finally {
      isRunning.current = false
      setBusy(false)
    }
  }, [])
  return [run, busy]
}

const ignoreHeldKey = {
  onKeyDown(event: KeyboardEvent) {
    if (event.repeat) event.preventDefault()
  },
}

/**
 * Event handlers for a button whose place another one takes after a press, such as the next
 * exercise's. They ignore the second click of a double click and a key that is held down, which would
 * press that one, too.
 */
export const ignoreDoublePress = (press: () => unknown) => ({
  ...ignoreHeldKey,
  onClick({ detail }: MouseEvent) {
    if (detail < 2) press()
  },
})

/**
 * Milliseconds between the clicks of a double click. Browsers allow more, and so count steady presses
 * on purpose as double clicks, too.
 */
const doubleClickTime = 300

let lastStepTime = -Infinity

/**
 * Like `ignoreDoublePress`, for a button that users also press several times on purpose, to skip
 * exercises.
 */
export const ignoreDoubleStep = (step: () => unknown) => ({
  ...ignoreHeldKey,
  onMouseDown(event: MouseEvent) {
    // Keep the focus in the answer field for the next exercise. An ignored press would take it away.
    if (document.activeElement?.matches('input, textarea')) event.preventDefault()
  },
  onClick({ detail, timeStamp }: MouseEvent) {
    if (detail > 1 && timeStamp - lastStepTime < doubleClickTime) return
    lastStepTime = timeStamp
    step()
  },
})

let lastPress = { time: -Infinity, x: 0, y: 0 }

/**
 * Like `ignoreDoublePress`, for a button that removes its row or changes its meaning. Some phones
 * report a double tap as two single clicks, so the place counts, too. Steady presses on purpose remove
 * one row after the other.
 */
export const ignoreDoubleTap = (press: () => unknown) => ({
  ...ignoreHeldKey,
  onClick({ detail, timeStamp: time, clientX: x, clientY: y }: MouseEvent) {
    const hasPlace = x > 0 || y > 0 // a press by keyboard has none
    const isSamePlace = hasPlace && Math.hypot(x - lastPress.x, y - lastPress.y) < 20
    if ((detail > 1 || isSamePlace) && time - lastPress.time < doubleClickTime) return
    lastPress = { time, x, y }
    press()
  },
})

/**
 * For pages that open the next item by themselves. Just after that, a press on the next button was
 * still meant for the previous item.
 */
export function useLatePressCheck() {
  const lastAutoAdvance = useRef(-Infinity)
  return {
    /** Call this when the page opens the next item by itself. */
    noteAutoAdvance: () => void (lastAutoAdvance.current = performance.now()),
    isLatePress: () => performance.now() - lastAutoAdvance.current < 600,
  }
}

export const wait = (milliseconds: number) =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Returns the request's result, but not before a double press is over. For buttons that open another
 * page: the second press still hits the busy button, and not something on the next page.
 */
export const outlastDoublePress = async <Result>(request: Promise<Result>): Promise<Result> =>
  (await Promise.all([request, wait(500)]))[0]

/** Returns the latest value that has stayed unchanged for the given time. */
export function useDebounced<T>(value: T, milliseconds: number): T {
  const [debounced, setDebounced] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(value), milliseconds)
    return () => clearTimeout(timer)
  }, [value, milliseconds])
  return debounced
}

/**
 * Returns a function that always calls the latest `action`, but is the same function in every
 * render. Effects and timers can depend on it.
 */
export function useStableCallback<Args extends unknown[], Result>(
  action: (...args: Args) => Result,
): (...args: Args) => Result {
  const latestAction = useRef(action)
  latestAction.current = action
  return useCallback((...args: Args) => latestAction.current(...args), [])
}

/** Calls `action` after `isActive` has been true for the given time. */
export function useDelayedAction(isActive: boolean, milliseconds: number, action: () => void) {
  const runAction = useStableCallback(action)
  useEffect(() => {
    if (!isActive) return undefined
    const timer = setTimeout(runAction, milliseconds)
    return () => clearTimeout(timer)
  }, [isActive, milliseconds, runAction])
}
