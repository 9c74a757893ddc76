import {
  type KeyboardEvent,
  type MouseEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'

/**
 * A handler that runs once at a time: a second press while it works does nothing. Returns it with the
 * flag that disables its button.
 */
export function useAction<Args extends unknown[]>(
  action: (...args: Args) => Promise<void>,
): [run: (...args: Args) => Promise<void>, busy: boolean] {
  const [busy, setBusy] = useState(false)
  const running = useRef(false)
  const latest = useRef(action)
  latest.current = action

  const run = useCallback(async (...args: Args) => {
    if (running.current) return
    running.current = true
    setBusy(true)
    try {
      await latest.current(...args)
    } finally {
      running.current = false
      setBusy(false)
    }
  }, [])
  return [run, busy]
}

/**
 * For a button that goes on to the next of many: the second half of a double click, and a held key, would take
 * one that nobody has seen.
 */
export const ignoreDoublePress = (press: () => unknown) => ({
  onClick({ detail }: MouseEvent) {
    if (detail < 2) press()
  },
  onKeyDown(event: KeyboardEvent) {
    if (event.repeat) event.preventDefault()
  },
})

export const wait = (milliseconds: number) =>
  new Promise((resolve) => setTimeout(resolve, milliseconds))

/** The value as it was once it had stayed the same for a while. */
export function useDebounced<T>(value: T, milliseconds: number): T {
  const [debounced, setDebounced] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(value), milliseconds)
    return () => clearTimeout(timer)
  }, [value, milliseconds])
  return debounced
}

/** A function that stays the same for effects and timers, and does what the newest render says. */
export function useStableCallback<Args extends unknown[], Result>(
  action: (...args: Args) => Result,
): (...args: Args) => Result {
  const latest = useRef(action)
  latest.current = action
  return useCallback((...args: Args) => latest.current(...args), [])
}

/** Acts a while after something has come true, unless it ends or the screen closes before. */
export function useDelayedAction(isActive: boolean, milliseconds: number, action: () => void) {
  const runAction = useStableCallback(action)
  useEffect(() => {
    if (!isActive) return undefined
    const timer = setTimeout(runAction, milliseconds)
    return () => clearTimeout(timer)
  }, [isActive, milliseconds, runAction])
}
