import { type RefObject, useEffect, useRef } from 'react'
import { isComposing } from '@/ui/keys'

/**
 * Maps names such as "Enter", "Ctrl+ArrowLeft" or "Alt+S" to actions. Letters and Space are recognised by their
 * position on the keyboard, because Alt changes the character they type.
 */
type Shortcuts = Record<string, () => unknown>

const textFieldSelector =
  'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select'

export const isDialogOpen = () => document.querySelector('[role$="dialog"]') !== null

const shortcutName = ({ key, code, ctrlKey, altKey, metaKey }: KeyboardEvent) => {
  const [, letter] = /^Key(.)$/.exec(code) ?? []
  const keyName = code === 'Space' ? code : (letter ?? key)
  return `${ctrlKey ? 'Ctrl+' : ''}${altKey ? 'Alt+' : ''}${metaKey ? 'Cmd+' : ''}${keyName}`
}

/**
 * Handles keys anywhere in the page, except in text fields and while a dialog is open. Shortcuts also work in
 * `answerField`. Those without Ctrl, Alt or Cmd then work only there, unless `alsoOutsideField` is set. Enter and
 * Space still press a button that was focused with the keyboard.
 */
export function useShortcuts(
  shortcuts: Shortcuts,
  answerField?: RefObject<HTMLElement | null>,
  alsoOutsideField = !answerField,
) {
  const latestShortcuts = useRef(shortcuts)
  latestShortcuts.current = shortcuts

  useEffect(() => {
    let keyboardFocusedButton: EventTarget | null = null
    const onFocus = ({ target }: FocusEvent) => {
      const isKeyboardFocus =
        target instanceof Element && target.matches('button:focus-visible, a:focus-visible')
      keyboardFocusedButton = isKeyboardFocus ? target : null
    }
    const canHandle = (name: string) => {
      if (isDialogOpen()) return false
      const focused = document.activeElement
      if (focused && focused === answerField?.current) return true
      if (focused?.matches(textFieldSelector)) return false
      // Shortcuts with Ctrl, Alt or Cmd don't need the focus in the answer field.
      if (name.includes('+')) return true
      const isButtonKey = name === 'Enter' || name === 'Space'
      return alsoOutsideField && !(isButtonKey && focused && focused === keyboardFocusedButton)
    }
    const onKeyDown = (event: KeyboardEvent) => {
      const name = shortcutName(event)
      const action = latestShortcuts.current[name]
      // In an input method (IME), Enter only ends the composition of a word.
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
