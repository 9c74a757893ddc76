import { useLayoutEffect, useRef } from 'react'

/**
 * For the heading of a card that turns into its form and back. The pressed button leaves with what was there,
 * and the heading gets the focus, just before what came.
 */
export function useTurnedFocus(isEditing: boolean) {
  const heading = useRef<HTMLHeadingElement>(null)
  const last = useRef(isEditing)
  useLayoutEffect(() => {
    const hasTurned = last.current !== isEditing
    last.current = isEditing
    if (hasTurned && document.activeElement === document.body) heading.current!.focus()
  }, [isEditing])
  return { ref: heading, tabIndex: -1 }
}
