import { useLayoutEffect, useRef } from 'react'

/**
 * Returns properties for the heading above content that switches to a form and back. The switch removes the pressed
 * button, so the heading gets the focus.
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
