import { useLayoutEffect, useRef } from 'react'
import { NavigationType, useLocation, useNavigationType } from 'react-router'

/** A newly opened page starts at its top. Going back is the browser's matter: it knows where one was. */
export function useStartAtTop() {
  const { pathname } = useLocation()
  const navigation = useRef<NavigationType>(undefined)
  navigation.current = useNavigationType()
  useLayoutEffect(() => {
    if (navigation.current !== NavigationType.Pop) window.scrollTo(0, 0)
  }, [pathname])
}
