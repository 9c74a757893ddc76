import { CircleCheck } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'

interface Props {
  title: string
  /** The result of the session, and buttons to continue. */
  children: ReactNode
}

/** Replaces a card session after the last card was answered. */
export function SessionEnd({ title, children }: Props) {
  const heading = useRef<HTMLHeadingElement>(null)
  // Focus the heading, because the focused button was removed with the cards.
  useEffect(() => heading.current?.focus(), [])
  return (
    <div className="mx-auto flex max-w-md grow flex-col items-center justify-center gap-4 p-6 text-center sideways:items-stretch sideways:py-3">
      <CircleCheck aria-hidden className="size-20 self-center text-green-700" />
      <h1 ref={heading} tabIndex={-1} className="text-3xl font-bold outline-none">
        {title}
      </h1>
      {children}
    </div>
  )
}
