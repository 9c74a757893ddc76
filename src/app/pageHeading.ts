import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'

const findVisibleHeading = () =>
  [...document.querySelectorAll<HTMLElement>('#root h1')].find((heading) => heading.offsetParent)

const isNavigationWithinClient = document.referrer.startsWith(`${window.location.origin}/`)

/**
 * Sets the document's title to the page's heading. After a navigation, the heading also gets the
 * focus, so that screen readers announce the new page. The same happens when the focused element
 * has disappeared. Headings can appear late or change, so this hook observes the document.
 */
export function usePageHeading() {
  const { pathname } = useLocation()
  const page = useRef({
    pathname,
    isNew: isNavigationWithinClient,
    focusBefore: null as Element | null,
  })
  if (page.current.pathname !== pathname) {
    page.current = { pathname, isNew: true, focusBefore: document.activeElement }
  }

  useEffect(() => {
    const defaultTitle = document.title
    let lastFocused: Element | null = null
    const rememberFocus = ({ target }: FocusEvent) => {
      lastFocused = target as Element
    }
    const isFocusLost = () =>
      lastFocused !== null &&
      document.activeElement === document.body &&
      !lastFocused.getClientRects().length && // the element is hidden or removed
      !document.querySelector('[role$=dialog], [data-loading]')
    const updateTitleAndFocus = () => {
      const heading = findVisibleHeading()
      const name = heading?.innerText.replace(/\s+/g, ' ').trim() // `innerText` omits hidden text
      const newTitle = name ? `${name} – Ovelta` : defaultTitle
      if (document.title !== newTitle) document.title = newTitle
      if (!name || !(page.current.isNew || isFocusLost())) return
      page.current.isNew = false
      // Keep the focus if the page has set it itself, for example to its first field.
      const { activeElement } = document
      const focusedByPage =
        activeElement !== page.current.focusBefore &&
        activeElement?.closest('main, form, [role$=dialog]')
      if (focusedByPage) return
      heading!.tabIndex = -1
      heading!.focus({ preventScroll: true })
    }
    // Wait until the browser has rendered: checking visibility earlier would cause an additional
    // layout.
    let isScheduled = false
    const scheduleUpdate = () => {
      if (isScheduled) return
      isScheduled = true
      requestAnimationFrame(() =>
        setTimeout(() => {
          isScheduled = false
          if (isMounted) updateTitleAndFocus()
        }),
      )
    }
    let isMounted = true
    scheduleUpdate()
    document.addEventListener('focusin', rememberFocus)
    const observer = new MutationObserver(scheduleUpdate)
    observer.observe(document.getElementById('root')!, {
      childList: true,
      characterData: true,
      subtree: true,
    })
    return () => {
      isMounted = false
      document.removeEventListener('focusin', rememberFocus)
      observer.disconnect()
    }
  }, [])
}
