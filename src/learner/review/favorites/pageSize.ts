import { useEffect, useRef } from 'react'

const mobileAgent = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i
const isNarrow = () => window.innerWidth <= 768
const getPageSize = (isSmallScreen: boolean) => (isSmallScreen ? 6 : 12)

/** How many words a page holds. Turning the phone loads nothing: the new size counts from the next request on. */
export function usePageSize() {
  const size = useRef(getPageSize(mobileAgent.test(navigator.userAgent) || isNarrow()))
  useEffect(() => {
    const updateSize = () => {
      size.current = getPageSize(isNarrow())
    }
    window.addEventListener('resize', updateSize)
    return () => window.removeEventListener('resize', updateSize)
  }, [])
  return size
}
