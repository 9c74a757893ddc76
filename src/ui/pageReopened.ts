import { useEffect } from 'react'
import { useStableCallback } from './action'

const reopenedEvent = 'reopening'

/** Tells the open page to retry what has failed, for example when the user clicks its link again. */
export const announcePageReopened = () => void window.dispatchEvent(new Event(reopenedEvent))

/**
 * Calls `action` when the user clicks a link to the page that is already open, for example to retry
 * a failed load.
 */
export function useOnPageReopened(action: () => void) {
  const handleReopened = useStableCallback(action)
  useEffect(() => {
    window.addEventListener(reopenedEvent, handleReopened)
    return () => window.removeEventListener(reopenedEvent, handleReopened)
  }, [handleReopened])
}
