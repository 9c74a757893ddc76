import { useLayoutEffect, useRef } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

const storageKey = 'scroll-positions'

function readStoredPositions(): [string, number][] {
  try {
    return JSON.parse(sessionStorage.getItem(storageKey) ?? '[]')
  } catch {
    return [] // the browser stores nothing for this site
  }
}

/**
 * The last scroll position of each history entry, by the router's key, and of each page, by its path. Session storage
 * keeps the positions, because phones close pages in the background and load them again later.
 */
const positions = new Map(readStoredPositions())

document.addEventListener('visibilitychange', () => {
  try {
    sessionStorage.setItem(storageKey, JSON.stringify([...positions]))
  } catch {
    // The browser stores nothing for this site.
  }
})

/**
 * Gives the history entry of the loaded page a key of its own. The router would use the key "default" for each page that
 * the browser loads, so pages would open at each other's positions. Call this function before the router starts.
 */
export function identifyHistoryEntry() {
  const { state } = window.history as { state: { key?: string } | null }
  const key = state?.key ?? Math.random().toString(36).slice(2)
  window.history.replaceState({ ...state, key }, '')
}

/**
 * Whether the web font is still loading. When it arrives, the text breaks into other lines, and the content moves. Before
 * the font's style sheet has loaded, the document knows no fonts. Unit tests have no `document.fonts`.
 */
const isFontMissing = () => document.fonts?.size === 0 || document.fonts?.status === 'loading'

/**
 * Scrolls to `top` as soon as the page is long enough: most pages still load their content when they open. The attempt
 * ends once the user touches anything, or after 5 seconds. If the page is still loading then, the attempt goes on.
 */
function restorePosition(top: number, attempt: AbortController) {
  const end = () => attempt.abort()
  const { signal } = attempt
  let isThere = false
  const scroll = () => {
    window.scrollTo(0, top)
    // A list above this position can still be loading, and would then push the content down.
    const isLoading = document.querySelector('[data-loading]') !== null
    isThere = Math.abs(window.scrollY - top) <= 1 && !isLoading
    if (isThere && !isFontMissing()) end()
  }
  // While only the font is missing, the page may also scroll by itself, for example to the latest lesson.
  const endAfterOtherScroll = () => {
    if (isThere && Math.abs(window.scrollY - top) > 1) end()
  }
  window.addEventListener('scroll', endAfterOtherScroll, { signal, passive: true })
  const observer = new ResizeObserver(scroll)
  observer.observe(document.body)
  document.fonts?.addEventListener('loadingdone', scroll, { signal })
  const timer = setInterval(() => {
    if (!document.querySelector('[data-loading], [data-kind=spinner]')) end()
  }, 5000)
  for (const event of ['pointerdown', 'touchstart', 'wheel', 'keydown']) {
    window.addEventListener(event, end, { signal, passive: true })
  }
  signal.addEventListener('abort', () => {
    observer.disconnect()
    clearInterval(timer)
  })
}

/**
 * Opens pages at their top. After "Back", and after navigations with the options `returning`, the page returns to the
 * position where the user left it. The browser's own attempt comes too early for pages that load a list.
 */
export function useScrollPosition() {
  const { key, pathname, state } = useLocation()
  const isBack = useNavigationType() === NavigationType.Pop
  const lastPathname = useRef(pathname)

  useLayoutEffect(() => {
    const isNewPage = lastPathname.current !== pathname
    lastPathname.current = pathname
    const isReturn = !isBack && state?.isReturn
    const position = positions.get(isReturn ? pathname : key) // undefined if the visit is the first one
    const attempt = new AbortController()
    const remember = () => {
      const isRestoring = position !== undefined && !attempt.signal.aborted
      if (!isRestoring) positions.set(key, window.scrollY).set(pathname, window.scrollY)
    }
    if (position !== undefined) restorePosition(position, attempt)
    else if (!isBack) {
      if (isNewPage) window.scrollTo(0, 0)
      remember()
    }
    window.addEventListener('scroll', remember, { passive: true })
    return () => {
      window.removeEventListener('scroll', remember)
      attempt.abort()
    }
  }, [key, pathname, state, isBack])
}
