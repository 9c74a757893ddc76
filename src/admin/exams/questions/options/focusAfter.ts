import { useLayoutEffect, useRef } from 'react'

/** For a form that stands in the page: when it closes under the keyboard, the button that opens it gets the focus. */
export function useFocusAfter(isOpen: boolean) {
  const button = useRef<HTMLButtonElement>(null)
  const wasOpen = useRef(false)
  // Before a list around it gives the focus to the row that took the form's place.
  useLayoutEffect(() => {
    if (isOpen) wasOpen.current = true
    else if (wasOpen.current && button.current && !button.current.disabled) {
      wasOpen.current = false
      if (document.activeElement === document.body) button.current.focus()
    }
  })
  return button
}
