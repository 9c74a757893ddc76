import { CircleCheck } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'

interface Props {
  title: string
  /** What the session came to, and the buttons that lead on. */
  children: ReactNode
}

/** Takes the place of a card session once its last card is answered. */
export function SessionEnd({ title, children }: Props) {
  const heading = useRef<HTMLHeadingElement>(null)
  // What had the focus is gone with the cards.
  useEffect(() => heading.current?.focus(), [])
  return (
    <div className="mx-auto flex max-w-md grow flex-col items-center justify-center gap-4 p-6 text-center">
      <CircleCheck aria-hidden className="size-20 text-green-700" />
      <h1 ref={heading} tabIndex={-1} className="text-3xl font-bold outline-none">
        {title}
      </h1>
      {children}
    </div>
  )
}
