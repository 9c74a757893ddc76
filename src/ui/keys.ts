import type { KeyboardEvent as ReactKeyboardEvent } from 'react'

/**
 * Checks whether a key press belongs to an input method, such as the Enter that ends a composed
 * word. The event's own `isComposing` is unreliable: in Safari, it is false for this Enter. On
 * Android, it is true for every Enter while the last word is still underlined.
 */
export const isComposing = ({ keyCode }: Pick<KeyboardEvent, 'keyCode'>) => keyCode === 229

/** Closes a phone's keyboard after a search, because the keyboard covers the results. */
export function closeKeyboardOnEnter({
  key,
  currentTarget: field,
}: ReactKeyboardEvent<HTMLInputElement>) {
  if (key === 'Enter' && window.matchMedia('(pointer: coarse)').matches) field.blur()
}
