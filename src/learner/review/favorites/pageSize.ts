import { useCallback, useEffect, useRef } from 'react'

const mobileAgent = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i
const isNarrow = () => window.innerWidth <= 768
const getPageSize = (isSmallScreen: boolean) => (isSmallScreen ? 6 : 12)

/**
 * Returns a function that returns the number of words to request for a page. Resizing the window doesn't reload the
 * list. The new size counts from the next first page on: other pages would skip or repeat words.
 */
export function usePageSize() {
  const size = useRef(getPageSize(mobileAgent.test(navigator.userAgent) || isNarrow()))
  const sizeOfList = useRef(size.current)
  useEffect(() => {
    const updateSize = () => {
      size.current = getPageSize(isNarrow())
    }
    window.addEventListener('resize', updateSize)
    return () => window.removeEventListener('resize', updateSize)
  }, [])
  return useCallback((page: number) => {
    if (page === 1) sizeOfList.current = size.current
    return sizeOfList.current
  }, [])
}
