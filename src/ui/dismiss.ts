import { type KeyboardEvent, useEffect, useRef } from 'react'

/**
 * Closes an open panel when the user presses Escape or clicks outside. Put the returned handlers on
 * the element around the panel and its button. A dialog that was opened from the panel counts as
 * inside, because React events bubble through portals.
 */
export function useDismiss(isOpen: boolean, close: () => void) {
  const latestClose = useRef(close)
  latestClose.current = close
  const isPressInside = useRef(false)

  useEffect(() => {
    if (!isOpen) return
    isPressInside.current = false // forget the press that opened the panel
    const handlePress = () => {
      if (!isPressInside.current) latestClose.current()
      isPressInside.current = false
    }
    document.addEventListener('mousedown', handlePress)
    return () => document.removeEventListener('mousedown', handlePress)
  }, [isOpen])

  return {
    onMouseDownCapture: () => {
      isPressInside.current = true
    },
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent<HTMLElement>) => {
      // React events also arrive from dialogs that were opened from the panel.
      const isFromDialog = !currentTarget.contains(target as Node)
      if (!isOpen || key !== 'Escape' || isFromDialog) return
      close()
      currentTarget.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    },
  }
}
