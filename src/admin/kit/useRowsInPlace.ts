import { useLayoutEffect } from 'react'
import { noteMovedButton } from '@/ui/doublePress'
import { keepInPlace } from '@/ui/keepInPlace'

/**
 * The first selected row can show a bar above the list, which would push another row under a fast second press. The returned
 * function changes the selection and scrolls the page, so that the rows stay in place.
 */
export function useRowsInPlace(isAnySelected: boolean) {
  useLayoutEffect(() => {
    if (!isAnySelected) return undefined
    const main = document.querySelector('main')
    return () => void main?.style.removeProperty('min-height')
  }, [isAnySelected])

  return function selectInPlace(checkbox: Element, change: () => void) {
    const missingScroll = keepInPlace(checkbox, change)
    const main = checkbox.closest('main') // `null` in dialogs
    if (missingScroll > 0 && main) {
      // The list is so short that the page doesn't scroll far enough, so make the page longer.
      main.style.minHeight = `${main.offsetHeight + missingScroll}px`
      window.scrollBy(0, missingScroll)
    } else if (missingScroll < 0) noteMovedButton() // The page is at its top, so the next press would hit another row.
  }
}
