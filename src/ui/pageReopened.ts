import { useEffect } from 'react'
import { useStableCallback } from './action'

const reopening = 'reopening'

/** Says that a link leads to the page on show once more. */
export const announcePageReopened = () => void window.dispatchEvent(new Event(reopening))

/** For what a page shows until it is opened anew, such as a failure. */
export function useOnPageReopened(act: () => void) {
  const begin = useStableCallback(act)
  useEffect(() => {
    window.addEventListener(reopening, begin)
    return () => window.removeEventListener(reopening, begin)
  }, [begin])
}
