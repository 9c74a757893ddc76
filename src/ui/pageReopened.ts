import { useEffect } from 'react'
import { useStableCallback } from './action'

const reopenedEvent = 'reopening'

/** Says that a link leads to the page on show once more. */
export const announcePageReopened = () => void window.dispatchEvent(new Event(reopenedEvent))

/** For what a page shows until it is opened anew, such as a failure. */
export function useOnPageReopened(action: () => void) {
  const handleReopened = useStableCallback(action)
  useEffect(() => {
    window.addEventListener(reopenedEvent, handleReopened)
    return () => window.removeEventListener(reopenedEvent, handleReopened)
  }, [handleReopened])
}
