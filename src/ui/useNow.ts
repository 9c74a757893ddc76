import { useEffect, useState } from 'react'
import { useOnAppReturn } from './useOnAppReturn'

/**
 * Returns the current time, for dates and ages on pages that stay open. It advances every minute,
 * and at once when the user returns to the app.
 */
export function useNow(): Date {
  const [now, setNow] = useState(() => new Date())
  useOnAppReturn(() => setNow(new Date()))
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), 60_000)
    return () => clearInterval(timer)
  }, [])
  return now
}
