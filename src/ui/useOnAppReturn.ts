import { useEffect } from 'react'
import { useStableCallback } from './action'

/**
 * Calls `action` when the app becomes visible again, and when the device comes online while the app
 * is visible. A new day counts, too: a laptop can sleep through the night with the app visible.
 */
export function useOnAppReturn(action: () => unknown) {
  const runIfVisible = useStableCallback(() => {
    if (!document.hidden) void action()
  })
  useEffect(() => {
    const listeners = new AbortController()
    document.addEventListener('visibilitychange', runIfVisible, listeners)
    window.addEventListener('online', runIfVisible, listeners)
    let day = new Date().getDate()
    const timer = setInterval(() => {
      if (day !== new Date().getDate()) runIfVisible()
      day = new Date().getDate()
    }, 60_000)
    return () => {
      listeners.abort()
      clearInterval(timer)
    }
  }, [runIfVisible])
}
