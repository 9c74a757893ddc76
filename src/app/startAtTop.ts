import { useLayoutEffect, useRef } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

/**
 * Scrolls to the top when a page opens. After "Back", the browser restores the previous position
 * itself.
 */
export function useScrollToTop() {
  const { pathname } = useLocation()
  const navigation = useRef<NavigationType>(undefined)
  navigation.current = useNavigationType()
  useLayoutEffect(() => {
    if (navigation.current !== NavigationType.Pop) window.scrollTo(0, 0)
  }, [pathname])
}
