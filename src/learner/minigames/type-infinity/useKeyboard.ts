import { useEffect, useState } from 'react'

/** A window as low as this has no room for more than what is typed. */
export const tight = 420

const read = () => {
  const height = window.visualViewport?.height ?? window.innerHeight
  const whole = window.visualViewport ? window.innerHeight : window.screen.height
  // Some phones make the window itself smaller.
  return { height, isOpen: height < 0.75 * whole || height < tight }
}

/** How much of the window a phone's keyboard leaves. */
export function useKeyboard() {
  const [keyboard, setKeyboard] = useState(read)
  useEffect(() => {
    const update = () => setKeyboard(read())
    const viewport = window.visualViewport ?? window
    viewport.addEventListener('resize', update)
    viewport.addEventListener('scroll', update)
    return () => {
      viewport.removeEventListener('resize', update)
      viewport.removeEventListener('scroll', update)
    }
  }, [])
  return keyboard
}

/** Without zoom, or a phone would magnify the field each time it gets the focus. It stays off. */
export function useZoomOff() {
  useEffect(() => {
    const meta = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (meta?.content && !meta.content.includes('maximum-scale')) {
      meta.content += ', maximum-scale=1.0, user-scalable=no'
    }
  }, [])
}
