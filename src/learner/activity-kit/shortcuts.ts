import { type RefObject, useEffect, useRef } from 'react'
import { isComposing } from '@/ui/keys'

/**
 * Named "Enter", "Ctrl+ArrowLeft", "Alt+S" or "Cmd+Space". The bar and letters count by their place on the
 * keyboard, because Alt makes them type other signs.
 */
type Shortcuts = Record<string, () => unknown>

const textFields = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select'

export const isDialogOpen = () => document.querySelector('[role$="dialog"]') !== null

const shortcutName = ({ key, code, ctrlKey, altKey, metaKey }: KeyboardEvent) => {
  const [, letter] = /^Key(.)$/.exec(code) ?? []
  const keyName = code === 'Space' ? code : (letter ?? key)
  return `${ctrlKey ? 'Ctrl+' : ''}${altKey ? 'Alt+' : ''}${metaKey ? 'Cmd+' : ''}${keyName}`
}

/**
 * Keys that work anywhere on an exercise, for as long as the component that names them is in sight: not
 * while a dialog is open, nor in a text field. In the activity's own answer field they do work; keys alone,
 * without Ctrl, Alt or Cmd, then work only there, unless `alsoOutside`. Whoever reaches a button with Tab
 * presses it with Enter and Space, as always.
 */
export function useShortcuts(
  shortcuts: Shortcuts,
  answerField?: RefObject<HTMLElement | null>,
  alsoOutsideField = !answerField,
) {
  const latestShortcuts = useRef(shortcuts)
  latestShortcuts.current = shortcuts

  useEffect(() => {
    let keyboardFocused: EventTarget | null = null
    const onFocus = ({ target }: FocusEvent) => {
      const isKeyboardFocus =
        target instanceof Element && target.matches('button:focus-visible, a:focus-visible')
      keyboardFocused = isKeyboardFocus ? target : null
    }
    const canHandle = (name: string) => {
      if (isDialogOpen()) return false
      const focused = document.activeElement
      if (focused && focused === answerField?.current) return true
      if (focused?.matches(textFields)) return false
      if (name.includes('+')) return true
      const isPressKey = name === 'Enter' || name === 'Space'
      return alsoOutsideField && !(isPressKey && focused && focused === keyboardFocused)
    }
    const onKeyDown = (event: KeyboardEvent) => {
      const name = shortcutName(event)
      const action = latestShortcuts.current[name]
      // While an input method composes a word, Enter ends the word.
      if (!action || isComposing(event) || !canHandle(name)) return
      event.preventDefault()
      if (!event.repeat) action()
    }
    window.addEventListener('focusin', onFocus)
    window.addEventListener('keydown', onKeyDown)
    return () => {
      window.removeEventListener('focusin', onFocus)
      window.removeEventListener('keydown', onKeyDown)
    }
  }, [answerField, alsoOutsideField])
}
