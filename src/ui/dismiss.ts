import { type KeyboardEvent, useEffect, useRef } from 'react'

/**
 * Closes an open panel at Escape or a press outside. The returned handlers go on the element around the
 * panel and its button. A dialog opened from the panel counts as inside, though it lies elsewhere in the
 * document: React passes its events up to the component that rendered it.
 */
export function useDismiss(isOpen: boolean, close: () => void) {
  const latest = useRef(close)
  latest.current = close
  const isInside = useRef(false)

  useEffect(() => {
    if (!isOpen) return
    isInside.current = false // the press that opened it
    const onPress = () => {
      if (!isInside.current) latest.current()
      isInside.current = false
    }
    document.addEventListener('mousedown', onPress)
    return () => document.removeEventListener('mousedown', onPress)
  }, [isOpen])

  return {
    onMouseDownCapture: () => {
      isInside.current = true
    },
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent<HTMLElement>) => {
      if (!isOpen || key !== 'Escape' || !currentTarget.contains(target as Node)) return
      close()
      currentTarget.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    },
  }
}
