import { useLayoutEffect, useState } from 'react'

const readState = () => (window.history.state as { reloadable?: unknown } | null)?.reloadable

function storeState(reloadable?: unknown) {
  try {
    window.history.replaceState({ ...window.history.state, reloadable }, '')
  } catch {
    // Safari allows only 100 changes within 30 seconds.
  }
}

/**
 * Like `useState`, but the state outlives a reload, because phones close pages in the background and load them again
 * later. The state is kept in the history entry until the component unmounts. Only one component of a page can use this
 * hook.
 */
export function useReloadableState<T>(initialState: T) {
  const [state, setState] = useState(() => (readState() as T | undefined) ?? initialState)
  useLayoutEffect(() => storeState(state), [state])
  useLayoutEffect(() => () => storeState(), [])
  return [state, setState] as const
}

/**
 * Lets pages start anew when the back or forward button opens them again. Call this function before the router starts,
 * because its page would read the old state otherwise.
 */
export function forgetStateOnBackAndForward() {
  window.addEventListener('popstate', () => {
    if (readState() !== undefined) storeState()
  })
}
