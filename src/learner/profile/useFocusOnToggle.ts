import { useLayoutEffect, useRef } from 'react'

/**
 * For the heading of a card that turns into its form and back. The pressed button leaves with what was there,
 * and the heading gets the focus, just before what came.
 */
export function useFocusOnToggle(isEditing: boolean) {
  const heading = useRef<HTMLHeadingElement>(null)
  const wasEditing = useRef(isEditing)
  useLayoutEffect(() => {
    const hasToggled = wasEditing.current !== isEditing
    wasEditing.current = isEditing
    if (hasToggled && document.activeElement === document.body) heading.current!.focus()
  }, [isEditing])
  return { ref: heading, tabIndex: -1 }
}
