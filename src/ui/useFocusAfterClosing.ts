import { useLayoutEffect, useRef } from 'react'

/** Returns a ref for the button that opens a form in the page. The button receives the focus when the form closes. */
export function useFocusAfterClosing(isOpen: boolean) {
  const openingButton = useRef<HTMLButtonElement>(null)
  const isFocusPending = useRef(false)
  // A layout effect runs before the surrounding list's `useRestoredFocus`, which would move the focus elsewhere.
  useLayoutEffect(() => {
    if (isOpen) {
      isFocusPending.current = true
      return
    }
    const button = openingButton.current
    const canTakeFocus = button && !button.disabled
    if (!isFocusPending.current || !canTakeFocus) return
    isFocusPending.current = false
    const isFocusLost = document.activeElement === document.body
    if (isFocusLost) button.focus()
  }) // after each render: the button may be enabled later than the form closes
  return openingButton
}
