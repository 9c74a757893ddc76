import { useCallback, useEffect, useState } from 'react'

/**
 * The text of the box above a form. On a phone the button that was pressed can be a screen below it, so
 * every new text takes the page back to its top, also when it is the same again.
 */
export function useFormMessage(): [message: string, setMessage: (message: string) => void] {
  const [message, setMessage] = useState({ text: '' })
  useEffect(() => {
    if (message.text) window.scrollTo(0, 0)
  }, [message])
  return [message.text, useCallback((text: string) => setMessage({ text }), [])]
}
