import { useCallback, useState } from 'react'

/**
 * The text of the box above a form. On a phone the button that was pressed can be a screen below it, so
 * every new text takes the page back to its top, also when it is the same again.
 */
export function useMessageAbove(): [message: string, setMessage: (message: string) => void] {
  const [message, setMessage] = useState('')
  const show = useCallback((text: string) => {
    setMessage(text)
    if (text) window.scrollTo(0, 0)
  }, [])
  return [message, show]
}
