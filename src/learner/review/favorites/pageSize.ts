import { useEffect, useRef } from 'react'

const mobileAgent = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i
const isNarrow = () => window.innerWidth <= 768
const sizeFor = (isSmall: boolean) => (isSmall ? 6 : 12)

/** How many words a page holds. Turning the phone loads nothing: the new size counts from the next request on. */
export function usePageSize() {
  const size = useRef(sizeFor(mobileAgent.test(navigator.userAgent) || isNarrow()))
  useEffect(() => {
    const look = () => {
      size.current = sizeFor(isNarrow())
    }
    window.addEventListener('resize', look)
    return () => window.removeEventListener('resize', look)
  }, [])
  return size
}
