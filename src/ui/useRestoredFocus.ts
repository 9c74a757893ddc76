import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'

const controls = 'a[href], button, input, select, textarea'
const rows = 'tr, li, article'

const nameOf = (control: Element) => control.getAttribute('aria-label') ?? control.textContent

/**
 * Keeps the keyboard's place in a list whose rows are switched, deleted or loaded anew: what had the focus
 * gets it back, or else the same button of the row that took the place.
 */
export function useRestoredFocus(box: RefObject<HTMLElement | null>) {
  const place = useRef<{
    element: Element
    /** The list has removed or disabled the element. Else the focus left by itself, and is let go. */
    isLost: boolean
    row: number
    name: string | null
    index: number
  }>(undefined)

  useEffect(() => {
    const remember = ({ target }: Event) => {
      const element = (target as Element).closest?.(controls)
      // A dialog stands outside the list, and gives the focus back.
      // Nor does a button count that its own click has removed: the focus has moved on already.
      if (!element?.isConnected || element.closest('[role$=dialog]')) return
      place.current = undefined
      if (!box.current?.contains(element)) return
      const row = element.closest(rows)
      place.current = {
        element,
        isLost: false,
        row: row ? [...box.current.querySelectorAll(rows)].indexOf(row) : -1,
        name: nameOf(element),
        index: [...(row ?? box.current).querySelectorAll(controls)].indexOf(element),
      }
    }
    const forget = ({ target }: Event) => {
      if (!(target as Element).closest('[role$=dialog]')) place.current = undefined
    }
    document.addEventListener('pointerdown', forget)
    document.addEventListener('focusin', remember)
    document.addEventListener('click', remember)
    return () => {
      document.removeEventListener('pointerdown', forget)
      document.removeEventListener('focusin', remember)
      document.removeEventListener('click', remember)
    }
  }, [box])

  useLayoutEffect(() => {
    const list = box.current
    if (!place.current || !list) return
    const { element, row, name, index } = place.current
    place.current.isLost ||= !element.isConnected || element.matches(':disabled')
    if (!place.current.isLost || document.activeElement !== document.body) return
    const now = [...list.querySelectorAll(rows)]
    const around = row < 0 ? list : now[Math.min(row, now.length - 1)]
    const candidates = [...(around?.querySelectorAll<HTMLButtonElement>(controls) ?? [])]
    const next = element.isConnected
      ? (element as HTMLButtonElement)
      : (candidates.find((control) => nameOf(control) === name) ?? candidates[index])
    if (next && !next.disabled) next.focus({ preventScroll: true })
  })
}
