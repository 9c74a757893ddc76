import { useEffect, useRef, useState } from 'react'

/** The console's top bar, below which the window begins for what is pinned. */
const barHeight = 64

/**
 * Pins a panel to the top of the window once the page is scrolled past it. Only `unpin` releases it: it
 * scrolls back to the panel's place, and scrolling does nothing meanwhile.
 */
export function usePinned() {
  const place = useRef<HTMLDivElement>(null)
  const lockedUntil = useRef(0)
  const [isPinned, setPinned] = useState(false)

  useEffect(() => {
    const look = () => {
      if (performance.now() < lockedUntil.current) return
      if (place.current!.getBoundingClientRect().top <= barHeight) setPinned(true)
    }
    window.addEventListener('scroll', look, { passive: true })
    return () => window.removeEventListener('scroll', look)
  }, [])

  useEffect(() => {
    if (!isPinned) return undefined
    // Or the panel would cover the field that gets the focus.
    const { style } = document.documentElement
    style.scrollPaddingTop = `${barHeight + place.current!.offsetHeight + 16}px`
    return () => void (style.scrollPaddingTop = '')
  }, [isPinned])

  const unpin = () => {
    lockedUntil.current = performance.now() + 1000
    setPinned(false)
    place.current!.scrollIntoView({ behavior: 'smooth', block: 'start' })
  }
  return { place, isPinned, unpin }
}
