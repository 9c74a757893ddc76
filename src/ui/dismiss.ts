import { type KeyboardEvent, useEffect, useRef } from 'react'

/**
 * Closes an open panel at Escape or a press outside. The returned handlers go on the element around the
 * panel and its button. A dialog opened from the panel counts as inside, though it lies elsewhere in the
 * document: React passes its events up to the component that rendered it.
 */
export function useDismiss(isOpen: boolean, close: () => void) {
  const latest = useRef(close)
  latest.current = close
  const isPressInside = useRef(false)

  useEffect(() => {
    if (!isOpen) return
    isPressInside.current = false // the press that opened it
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
