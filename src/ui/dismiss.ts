import { type KeyboardEvent, useEffect, useRef } from 'react'
import { useStableCallback } from './action'
import { useBackButton } from './backButton'

/** Returns the dialog that is in front of all others. */
export const findTopDialog = () => [...document.querySelectorAll('[role$=dialog]')].at(-1)

/**
 * Closes an open panel when the user presses Escape or Android's back button, or clicks outside. Put the returned
 * handlers on the element around the panel and its button. A dialog that was opened from the panel counts as
 * inside, because React events bubble through portals.
 */
export function useDismiss(isOpen: boolean, close: () => void) {
  const closePanel = useStableCallback(close)
  const wasPressInside = useRef(false)
  useBackButton(isOpen, close)

  useEffect(() => {
    if (!isOpen) return
    wasPressInside.current = false // forget the press that opened the panel
    const handlePress = () => {
      if (!wasPressInside.current) closePanel()
      wasPressInside.current = false
    }
    document.addEventListener('mousedown', handlePress)
    return () => document.removeEventListener('mousedown', handlePress)
  }, [isOpen, closePanel])

  return {
    onMouseDownCapture: () => {
      wasPressInside.current = true // also for a dialog that the panel has opened
    },
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent<HTMLElement>) => {
      const isFromItsDialog = !currentTarget.contains(target as Node)
      if (!isOpen || key !== 'Escape' || isFromItsDialog) return
      close()
      currentTarget.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    },
  }
}
