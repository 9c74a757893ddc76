import { useEffect } from 'react'
import { useStableCallback } from './action'

/** Acts each time the app comes back into sight, and when a network comes back while it is. */
export function useOnAppReturn(act: () => unknown) {
  const look = useStableCallback(() => {
    if (!document.hidden) void act()
  })
  useEffect(() => {
    const watching = new AbortController()
    document.addEventListener('visibilitychange', look, watching)
    window.addEventListener('online', look, watching)
    return () => watching.abort()
  }, [look])
}
