import { useEffect } from 'react'
import { useStableCallback } from './action'

const retryEvent = 'retry'

/** Tells the open page to retry what has failed, for example when the user clicks its link again. */
export const requestRetry = () => void window.dispatchEvent(new Event(retryEvent))

/** Calls `action` after `requestRetry`. */
export function useOnRetryRequest(action: () => void) {
  const handleRequest = useStableCallback(action)
  useEffect(() => {
    window.addEventListener(retryEvent, handleRequest)
    return () => window.removeEventListener(retryEvent, handleRequest)
  }, [handleRequest])
}
