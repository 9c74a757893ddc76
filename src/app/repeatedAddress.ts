import { useLayoutEffect, useRef } from 'react'
import {
  NavigationType,
  createPath,
  useLocation,
  useNavigate,
  useNavigationType,
} from 'react-router'

/** Returns the number of this history entry. The router counts from 0 at the first page that the browser loads. */
const getHistoryIndex = () => (window.history.state as { idx?: number } | null)?.idx ?? 0

/**
 * Goes back once more if the back button has opened the same address again. Each lesson that ends replaces itself with the
 * page it was opened from, so the history contains that page several times in a row.
 */
export function useBackPastRepeatedAddress() {
  const navigate = useNavigate()
  const address = createPath(useLocation())
  const isPop = useNavigationType() === NavigationType.Pop
  const index = getHistoryIndex()
  const last = useRef({ address, index })

  useLayoutEffect(() => {
    const isStepBack = isPop && index === last.current.index - 1
    const isRepeated = isStepBack && address === last.current.address
    last.current = { address, index }
    if (isRepeated && index > 0) void navigate(-1) // before the first entry, there is another site
  }, [address, index, isPop, navigate])
}
