import { useLayoutEffect, useRef } from 'react'

/** Returns a ref for the button that opens a form in the page. The button receives the focus when the form closes. */
export function useFocusAfterClosing(isOpen: boolean) {
  const button = useRef<HTMLButtonElement>(null)
  const isFocusPending = useRef(false)
  // A layout effect runs before the effect in which the surrounding list would focus one of its rows.
  useLayoutEffect(() => {
    if (isOpen) {
      isFocusPending.current = true
      return
    }
    const openingButton = button.current
    const canTakeFocus = openingButton && !openingButton.disabled
    if (!isFocusPending.current || !canTakeFocus) return
    isFocusPending.current = false
    const isFocusLost = document.activeElement === document.body
    if (isFocusLost) openingButton.focus()
  })
  return button
}
