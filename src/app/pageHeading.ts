import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'

/** The heading in sight. A page that waits for its code leaves the one before it in the document, hidden. */
const headingInSight = () =>
  [...document.querySelectorAll<HTMLElement>('#root h1')].find((heading) => heading.offsetParent)

const isFromHere = document.referrer.startsWith(`${window.location.origin}/`)

/**
 * Names the document after the page's heading, and puts the focus there after a move, also one that loads the
 * client anew, or when what had it has left the page. So every page says where one is without doing anything
 * for it. Headings can come late or change, hence the watch.
 */
export function usePageHeading() {
  const { pathname } = useLocation()
  const page = useRef({ pathname, isNew: isFromHere, focus: null as Element | null })
  if (page.current.pathname !== pathname) {
    page.current = { pathname, isNew: true, focus: document.activeElement }
  }

  useEffect(() => {
    const withoutHeading = document.title
    let focused: Element | null = null
    const remember = ({ target }: FocusEvent) => {
      focused = target as Element
    }
    const isFocusLost = () =>
      focused !== null &&
      document.activeElement === document.body &&
      !focused.getClientRects().length && // it is hidden or gone
      !document.querySelector('[role$=dialog], [data-loading]')
    const read = () => {
      const heading = headingInSight()
      const name = heading?.innerText.replace(/\s+/g, ' ').trim() // without what is hidden
      const newTitle = name ? `${name} – Ovelta` : withoutHeading
      if (document.title !== newTitle) document.title = newTitle
      if (!name || !(page.current.isNew || isFocusLost())) return
      page.current.isNew = false
      // A page that begins in a field has chosen its own start.
      const { activeElement } = document
      const chosen = activeElement !== page.current.focus && activeElement?.closest('main, form')
      if (chosen) return
      heading!.tabIndex = -1
      heading!.focus({ preventScroll: true })
    }
    // After the drawing: what is in sight is known then, while asking for it before costs a layout of its own.
    let isPlanned = false
    const plan = () => {
      if (isPlanned) return
      isPlanned = true
      requestAnimationFrame(() =>
        setTimeout(() => {
          isPlanned = false
          if (isHere) read()
        }),
      )
    }
    let isHere = true
    plan()
    document.addEventListener('focusin', remember)
    const watch = new MutationObserver(plan)
    watch.observe(document.getElementById('root')!, {
      childList: true,
      characterData: true,
      subtree: true,
    })
    return () => {
      isHere = false
      document.removeEventListener('focusin', remember)
      watch.disconnect()
    }
  }, [])
}
