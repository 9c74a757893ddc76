import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { noteMovedButton } from './doublePress'
import { useRestoredFocus } from './useRestoredFocus'

interface KeepHeightProps {
  while: boolean
  /**
   * The page number of a list with a page bar at its end. When the number changes, the window scrolls back to the list's
   * start.
   */
  page?: number
  children: ReactNode
}

/**
 * Keeps its height and the keyboard focus while its content is loading, so that a reload doesn't
 * scroll the page.
 */
export function KeepHeight({ while: isLoading, page, children }: KeepHeightProps) {
  const container = useRef<HTMLDivElement>(null)
  const height = useRef(0)
  useRestoredFocus(container)
  useLayoutEffect(() => {
    if (!isLoading) height.current = container.current!.offsetHeight
  })
  const lastPage = useRef(page)
  useEffect(() => {
    const isStartHidden = container.current!.getBoundingClientRect().top < 0
    if (page !== lastPage.current && isStartHidden) {
      container.current!.scrollIntoView()
      noteMovedButton() // the next press on "Next" would hit a row
    }
    lastPage.current = page
  }, [page])
  return (
    <div
      ref={container}
      className="flow-root" // includes the margins of the content in the height
      // Tells `pageHeading.ts` not to focus the page's heading while the rows are loading.
      data-loading={isLoading || undefined}
      style={isLoading ? { minHeight: height.current } : undefined}
    >
      {children}
    </div>
  )
}
