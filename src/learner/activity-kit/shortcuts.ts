import { type RefObject, useEffect, useRef } from 'react'
import { useStableCallback } from '@/ui/action'
import { isComposing } from '@/ui/keys'
import { isDialogOpen } from '@/ui/navigation'

/**
 * Maps names such as "Enter", "Ctrl+ArrowLeft" or "Alt+S" to actions. Letters and Space are recognised by their
 * position on the keyboard, because Alt changes the character they type.
 */
type Shortcuts = Record<string, () => unknown>

/** Shortcuts for Enter, alone or together with Ctrl, Alt or Cmd. */
export const enterShortcuts = (action: () => unknown): Shortcuts =>
  Object.fromEntries(['', 'Ctrl+', 'Alt+', 'Cmd+'].map((keys) => [`${keys}Enter`, action]))

const textFieldSelector =
  'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select'

const shortcutName = ({ key, code, ctrlKey, altKey, metaKey }: KeyboardEvent) => {
  const [, letter] = /^Key(.)$/.exec(code) ?? []
  const keyName = code === 'Space' ? code : (letter ?? key)
  return `${ctrlKey ? 'Ctrl+' : ''}${altKey ? 'Alt+' : ''}${metaKey ? 'Cmd+' : ''}${keyName}`
}

/** Returns a ref to the focused button or link if it was focused with the keyboard, not by a click. */
function useKeyboardFocusedControl() {
  const control = useRef<EventTarget>(null)
  useEffect(() => {
    const onFocus = ({ target }: FocusEvent) => {
      const isKeyboardFocus =
        target instanceof Element && target.matches('button:focus-visible, a:focus-visible')
      control.current = isKeyboardFocus ? target : null
    }
    window.addEventListener('focusin', onFocus)
    return () => window.removeEventListener('focusin', onFocus)
  }, [])
  return control
}

/**
 * Handles keys anywhere in the page, except while a dialog is open and in text fields other than `answerField`. If
 * there is an `answerField`, shortcuts without Ctrl, Alt or Cmd work only in this field, unless
 * `plainKeysWorkOutsideField` is set. Enter and Space still press a button that was focused with the keyboard.
 *
 * The answer field keeps the focus when a button is pressed. Otherwise, a phone would close its keyboard.
 */
export function useShortcuts(
  shortcuts: Shortcuts,
  answerField?: RefObject<HTMLElement | null>,
  { plainKeysWorkOutsideField = !answerField } = {},
) {
  const keyboardFocusedControl = useKeyboardFocusedControl()

  const isAllowed = (shortcut: string) => {
    if (isDialogOpen()) return false
    const focused = document.activeElement
    const isInAnswerField = focused !== null && focused === answerField?.current
    if (isInAnswerField) return true
    const isInOtherField = focused?.matches(textFieldSelector)
    if (isInOtherField) return false

    const hasModifierKey = shortcut.includes('+')
    const pressesFocusedControl =
      ['Enter', 'Space'].includes(shortcut) &&
      focused !== null &&
      focused === keyboardFocusedControl.current
    return hasModifierKey || (plainKeysWorkOutsideField && !pressesFocusedControl)
  }

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const shortcut = shortcutName(event)
    const action = shortcuts[shortcut]
    // In an input method (IME), Enter only ends the composition of a word.
    if (!action || isComposing(event) || !isAllowed(shortcut)) return
    event.preventDefault()
    if (!event.repeat) action()
  })
  useEffect(() => {
    window.addEventListener('keydown', handleKeyDown)
    return () => window.removeEventListener('keydown', handleKeyDown)
  }, [handleKeyDown])

  useEffect(() => {
    const keepFocus = (event: MouseEvent) => {
      if (document.activeElement !== answerField?.current) return
      // A disabled button takes the focus, too, but doesn't send `mousedown`.
      const button = event.type === 'mousedown' ? 'button' : 'button:disabled'
      if ((event.target as Element).closest(button)) event.preventDefault()
    }
    window.addEventListener('mousedown', keepFocus)
    window.addEventListener('pointerdown', keepFocus)
    return () => {
      window.removeEventListener('mousedown', keepFocus)
      window.removeEventListener('pointerdown', keepFocus)
    }
  }, [answerField])
}
