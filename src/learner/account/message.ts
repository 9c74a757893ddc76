import { useCallback, useEffect, useState } from 'react'

/**
 * Keeps the message above a form. Every `setMessage` scrolls to the page's heading, even with the same text, because the
 * pressed button can be far below the message on a phone.
 */
export function useFormMessage(): [message: string, setMessage: (message: string) => void] {
  const [message, setMessage] = useState({ text: '' })
  useEffect(() => {
    // Beside an open keyboard, `scrollTo` would leave the heading out of view.
    if (message.text) document.querySelector('h1')?.scrollIntoView({ block: 'nearest' })
  }, [message])
  return [message.text, useCallback((text: string) => setMessage({ text }), [])]
}
