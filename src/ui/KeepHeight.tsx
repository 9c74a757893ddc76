import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { useRestoredFocus } from './useRestoredFocus'

interface KeepHeightProps {
  while: boolean
  children: ReactNode
}

/**
 * Stays as tall as it was while its content is loading, so that a reload doesn't scroll the page away, and
 * keeps the keyboard's place in it.
 */
export function KeepHeight({ while: isLoading, children }: KeepHeightProps) {
  const box = useRef<HTMLDivElement>(null)
  const height = useRef(0)
  useRestoredFocus(box)
  useLayoutEffect(() => {
    if (!isLoading) height.current = box.current!.offsetHeight
  })
  return (
    <div
      ref={box}
      // The page's heading leaves the focus to the rows that come.
      data-loading={isLoading || undefined}
      style={isLoading ? { minHeight: height.current } : undefined}
    >
      {children}
    </div>
  )
}
