import { type KeyboardEvent, useEffect, useRef } from 'react'

/**
 * Closes an open panel when the user presses Escape or clicks outside. Put the returned handlers on
 * the element around the panel and its button. A dialog that was opened from the panel counts as
 * inside, because React events bubble through portals.
 */
export function useDismiss(isOpen: boolean, close: () => void) {
  const latest = useRef(close)
  latest.current = close
  const isPressInside = useRef(false)

  useEffect(() => {
    if (!isOpen) return
    isPressInside.current = false // forget the press that opened the panel
    const handlePress = () => {
      if (!isPressInside.current) latest.current()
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
      if (!isOpen || key !== 'Escape' || !currentTarget.contains(target as Node)) return
      close()
      currentTarget.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    },
  }
}
