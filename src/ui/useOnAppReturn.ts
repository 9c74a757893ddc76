import { useEffect } from 'react'
import { useStable } from './action'

/** Acts each time the app comes back into sight, and when a network comes back while it is. */
export function useComeback(act: () => unknown) {
  const look = useStable(() => {
    if (!document.hidden) void act()
  })
  useEffect(() => {
    const watching = new AbortController()
    document.addEventListener('visibilitychange', look, watching)
    window.addEventListener('online', look, watching)
    return () => watching.abort()
  }, [look])
}
