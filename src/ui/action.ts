import { useCallback, useEffect, useRef, useState } from 'react'

/**
 * Returns a handler and whether `action` is running. The handler ignores further calls while `action` is running.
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

/**
 * For pages that open the next item by themselves. If the user presses the next button just after
 * that, the press was still meant for the previous item, so the page must ignore it.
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
