import { useEffect, useState } from 'react'

/** Below this height in pixels, the page hides the statistics. */
export const compactHeight = 420

const measureVisibleArea = () => {
  const visibleHeight = window.visualViewport?.height ?? window.innerHeight
  const fullHeight = window.visualViewport ? window.innerHeight : window.screen.height
  // Some phones shrink the whole window when the keyboard opens, so a very low window also means an open keyboard.
  return {
    visibleHeight,
    isKeyboardOpen: visibleHeight < 0.75 * fullHeight || visibleHeight < compactHeight,
  }
}

/** Returns whether a phone's on-screen keyboard is open, and the height that is left for the page. */
export function useVisibleArea() {
  const [visibleArea, setVisibleArea] = useState(measureVisibleArea)
  useEffect(() => {
    const update = () => setVisibleArea(measureVisibleArea())
    const viewport = window.visualViewport ?? window
    viewport.addEventListener('resize', update)
    viewport.addEventListener('scroll', update)
    return () => {
      viewport.removeEventListener('resize', update)
      viewport.removeEventListener('scroll', update)
    }
  }, [])
  return visibleArea
}

/**
 * Disables zooming, because phones zoom in each time the input field gets the focus. Zooming stays disabled
 * afterwards.
 */
export function useDisabledZoom() {
  useEffect(() => {
    const meta = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (meta?.content && !meta.content.includes('maximum-scale')) {
      meta.content += ', maximum-scale=1.0, user-scalable=no'
    }
  }, [])
}
