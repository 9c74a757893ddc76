import { useLayoutEffect, useRef } from 'react'

/**
 * Moves the focus to a section's heading when the section opens or closes its form, because the pressed button
 * disappears. Returns the properties for the heading.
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
