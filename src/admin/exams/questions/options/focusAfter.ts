import { useLayoutEffect, useRef } from 'react'

/** Returns a ref for the button that opens a form in the page. The button receives the focus when the form closes. */
export function useFocusAfterClosing(isOpen: boolean) {
  const button = useRef<HTMLButtonElement>(null)
  const isFocusPending = useRef(false)
  // A layout effect runs before the effect in which the surrounding list would focus one of its rows.
  useLayoutEffect(() => {
    if (isOpen) isFocusPending.current = true
    else if (isFocusPending.current && button.current && !button.current.disabled) {
      isFocusPending.current = false
      if (document.activeElement === document.body) button.current.focus()
    }
  })
  return button
}
