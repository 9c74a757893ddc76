import { useEffect } from 'react'
import { useStable } from './action'

export const today = () => new Date().toDateString()

/**
 * For what is of one day, in an app that was left open overnight: begins anew when the app comes back into
 * sight on another day than the one shown. A device that wakes up may have no network yet.
 */
export function useNewDay(shown: string | undefined, begin: () => unknown) {
  const look = useStable(() => {
    if (!document.hidden && shown && shown !== today()) void begin()
  })
  useEffect(() => {
    const watching = new AbortController()
    document.addEventListener('visibilitychange', look, watching)
    window.addEventListener('online', look, watching)
    return () => watching.abort()
  }, [look])
}
