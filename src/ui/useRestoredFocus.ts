import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'

const controlSelector = 'a[href], button, input, select, textarea'
const rowSelector = 'tr, li, article'

const labelOf = (control: Element) => control.getAttribute('aria-label') ?? control.textContent

/**
 * Restores the keyboard focus when rows of a list are changed, deleted or loaded again. If the
 * focused button is gone, the same button in the row that took its place receives the focus.
 */
export function useRestoredFocus(listRef: RefObject<HTMLElement | null>) {
  const lastFocus = useRef<{
    element: Element
    /**
     * True if the list has removed or disabled the focused element. If the user moved the focus, it
     * isn't restored.
     */
    isLost: boolean
    rowIndex: number
    label: string | null
    controlIndex: number
  }>(undefined)

  useEffect(() => {
    const rememberFocus = ({ target }: Event) => {
      const element = (target as Element).closest?.(controlSelector)
      // Ignore controls in dialogs, because dialogs restore the focus themselves. Also ignore a
      // button that was removed by its own click, because another control has already received the
      // focus.
      if (!element?.isConnected || element.closest('[role$=dialog]')) return
      lastFocus.current = undefined
      if (!listRef.current?.contains(element)) return
      const row = element.closest(rowSelector)
      lastFocus.current = {
        element,
        isLost: element.matches(':disabled'), // by its own click
        rowIndex: row ? [...listRef.current.querySelectorAll(rowSelector)].indexOf(row) : -1,
        label: labelOf(element),
        controlIndex: [...(row ?? listRef.current).querySelectorAll(controlSelector)].indexOf(
          element,
        ),
      }
    }
    const forgetFocus = ({ target }: Event) => {
      if (!(target as Element).closest('[role$=dialog]')) lastFocus.current = undefined
    }
    document.addEventListener('pointerdown', forgetFocus)
    document.addEventListener('focusin', rememberFocus)
    document.addEventListener('click', rememberFocus)
    return () => {
      document.removeEventListener('pointerdown', forgetFocus)
      document.removeEventListener('focusin', rememberFocus)
      document.removeEventListener('click', rememberFocus)
    }
  }, [listRef])

  useLayoutEffect(() => {
    const list = listRef.current
    if (!lastFocus.current || !list) return
    const { element, rowIndex, label, controlIndex } = lastFocus.current
    lastFocus.current.isLost ||= !element.isConnected || element.matches(':disabled')
    if (!lastFocus.current.isLost || document.activeElement !== document.body) return
    const currentRows = [...list.querySelectorAll(rowSelector)]
    const nearestRow = rowIndex < 0 ? list : currentRows[Math.min(rowIndex, currentRows.length - 1)]
    const candidates = [...(nearestRow?.querySelectorAll<HTMLButtonElement>(controlSelector) ?? [])]
    const controlToFocus = element.isConnected
      ? (element as HTMLButtonElement)
      : (candidates.find((control) => labelOf(control) === label) ?? candidates[controlIndex])
    if (controlToFocus && !controlToFocus.disabled) controlToFocus.focus({ preventScroll: true })
  })
}
