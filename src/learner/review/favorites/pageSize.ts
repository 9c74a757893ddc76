import { useEffect, useRef } from 'react'

const mobileAgent = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i
const isNarrow = () => window.innerWidth <= 768
const getPageSize = (isSmallScreen: boolean) => (isSmallScreen ? 6 : 12)

/** Returns the number of words per page as a ref, so that resizing the window doesn't reload the list. */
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
