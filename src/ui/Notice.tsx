import { type ReactNode, useState } from 'react'
import { isInNewErrorToast } from './toast'

const looks = {
  error: 'border-red-300 bg-red-50 text-red-800',
  success: 'border-green-300 bg-green-50 text-green-800',
  info: 'border-sky-300 bg-sky-50 text-sky-900',
}

/** The props of a `Notice`, for pages that keep a message in their state. */
export interface Message {
  kind: keyof typeof looks
  text: string
}

interface NoticeProps {
  kind: keyof typeof looks
  /** Set this if something else has already announced the message. */
  isSilent?: boolean
  children: ReactNode
}

/**
 * A box with a message. Screen readers announce an error at once, and other messages at the next
 * pause.
 */
export function Notice({ kind, isSilent, children }: NoticeProps) {
  // If a toast says the same now, the box is silent, and appears when the toast has gone.
  const [isInToast] = useState(() => isInNewErrorToast(children))
  const role = kind === 'error' ? 'alert' : 'status'
  return (
    <div
      role={isSilent || isInToast ? undefined : role}
      className={`rounded-xl border px-4 py-3 text-sm whitespace-pre-line ${looks[kind]} ${isInToast ? 'animate-[appear_0.3s_4s_backwards]' : ''}`}
    >
      {children}
    </div>
  )
}
