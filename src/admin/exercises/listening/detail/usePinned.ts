import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'

/** Height of the admin console's top bar in pixels. Pinned panels are placed below the bar. */
const barHeight = 64
/** Longest time in milliseconds that smooth scrolling takes. */
const maxSmoothScrollTime = 1000

/** Pins a panel to the top of the window when the page is scrolled past it. Only a button releases the panel. */
export function usePinnedPanel() {
  const panel = useRef<HTMLDivElement>(null)
  const ignoreScrollUntil = useRef(0)
  const [isPinned, setPinned] = useState(false)

  useEffect(() => {
    const pinWhenScrolledPast = () => {
      if (performance.now() < ignoreScrollUntil.current) return
      if (panel.current!.getBoundingClientRect().top <= barHeight) setPinned(true)
    }
    window.addEventListener('scroll', pinWhenScrolledPast, { passive: true })
    return () => window.removeEventListener('scroll', pinWhenScrolledPast)
  }, [])

  useEffect(() => {
    if (!isPinned) return undefined
    // Keep the panel from covering a field that receives the focus.
    const { style } = document.documentElement
    const coveredHeight = barHeight + panel.current!.offsetHeight
    style.scrollPaddingTop = `${coveredHeight + 16}px`
    return () => void (style.scrollPaddingTop = '')
  }, [isPinned])

  const unpinAndScrollBack = () => {
    // The smooth scrolling below also sends scroll events, which would pin the panel again.
    ignoreScrollUntil.current = performance.now() + maxSmoothScrollTime
    flushSync(() => setPinned(false)) // the scroll padding must be gone before the page scrolls
    panel.current!.scrollIntoView({ behavior: 'smooth', block: 'start' })
  }
  return { panel, isPinned, unpinAndScrollBack }
}
