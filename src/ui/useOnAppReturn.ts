import { useEffect } from 'react'
import { useStableCallback } from './action'

/**
 * Calls `action` when the app becomes visible again, and when the device comes online while the app
 * is visible.
 */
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
