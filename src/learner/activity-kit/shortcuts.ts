import { type RefObject, useEffect, useRef } from 'react'

/** Named "Enter" or "Ctrl+ArrowLeft"; "Space" is the bar, whatever it types. */
type Shortcuts = Record<string, () => unknown>

const textFields = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select'

export const isDialogOpen = () => document.querySelector('[role$="dialog"]') !== null

/**
 * Keys that work anywhere on an exercise, for as long as the component that names them is in sight: not
 * while a dialog is open, nor in a text field. In the activity's own answer field they do work, and keys
 * without Ctrl then work only there. Whoever reaches a button with Tab presses it with Enter, as always.
 */
export function useShortcuts(shortcuts: Shortcuts, answerField?: RefObject<HTMLElement | null>) {
  const latest = useRef(shortcuts)
  latest.current = shortcuts

  useEffect(() => {
    let reachedByKeys: EventTarget | null = null
    const onFocus = ({ target }: FocusEvent) => {
      const isReached =
        target instanceof Element && target.matches('button:focus-visible, a:focus-visible')
      reachedByKeys = isReached ? target : null
    }
    const isMeantForUs = ({ ctrlKey }: KeyboardEvent) => {
      if (isDialogOpen()) return false
      const focused = document.activeElement
      if (focused && focused === answerField?.current) return true
      if (focused?.matches(textFields)) return false
      return ctrlKey || (!answerField && (!focused || focused !== reachedByKeys))
    }
    const onKeyDown = (event: KeyboardEvent) => {
      const key = event.code === 'Space' ? 'Space' : event.key
      const action = latest.current[event.ctrlKey ? `Ctrl+${key}` : key]
      // While an input method composes a word, Enter ends the word.
      if (!action || event.isComposing || !isMeantForUs(event)) return
      event.preventDefault()
      if (!event.repeat) action()
    }
    window.addEventListener('focusin', onFocus)
    window.addEventListener('keydown', onKeyDown)
    return () => {
      window.removeEventListener('focusin', onFocus)
      window.removeEventListener('keydown', onKeyDown)
    }
  }, [answerField])
}
