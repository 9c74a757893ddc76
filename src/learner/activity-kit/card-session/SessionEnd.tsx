import { CircleCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { useFocusedHeading } from '../IssueReporting'

interface Props {
  title: string
  /** The result of the session, and buttons to continue. */
  children: ReactNode
}

/** Replaces a card session after the last card was answered. */
export function SessionEnd({ title, children }: Props) {
  const heading = useFocusedHeading()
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
