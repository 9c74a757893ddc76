import { useCallback, useEffect, useState } from 'react'

/**
 * Keeps the message above a form. Every `setMessage` scrolls to the top, even with the same text, because the pressed
 * button can be far below the message on a phone.
 */
export function useFormMessage(): [message: string, setMessage: (message: string) => void] {
  const [message, setMessage] = useState({ text: '' })
  useEffect(() => {
    if (message.text) window.scrollTo(0, 0)
  }, [message])
  return [message.text, useCallback((text: string) => setMessage({ text }), [])]
}
