import { useEffect } from 'react'
import { useStableCallback } from './action'

/** Acts each time the app comes back into sight, and when a network comes back while it is. */
export function useOnAppReturn(action: () => unknown) {
  const runIfVisible = useStableCallback(() => {
    if (!document.hidden) void action()
  })
  useEffect(() => {
    const listeners = new AbortController()
    document.addEventListener('visibilitychange', runIfVisible, listeners)
    window.addEventListener('online', runIfVisible, listeners)
    return () => listeners.abort()
  }, [runIfVisible])
}
