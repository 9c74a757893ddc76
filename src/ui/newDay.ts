import { useEffect } from 'react'
import { useStable } from './action'

export const today = () => new Date().toDateString()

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

/**
 * For what is of one day, in an app that was left open overnight: begins anew when the app comes back into
 * sight on another day than the one shown. A device that wakes up may have no network yet.
 */
export const useNewDay = (shown: string | undefined, begin: () => unknown) =>
  useComeback(() => {
    if (shown && shown !== today()) void begin()
  })
