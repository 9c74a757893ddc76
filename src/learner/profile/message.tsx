import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { failureMessage } from '@/session/failure'
import { Notice } from '@/ui/Notice'

/** A success or error message for the profile form and the password dialog. */
export interface Message {
  kind: 'success' | 'error'
  key: string
  /** The server's explanation of an error. */
  detail?: string
}

export const successMessage = (key: string): Message => ({ kind: 'success', key })
export const errorMessage = (key: string): Message => ({ kind: 'error', key })
export const serverErrorMessage = (key: string, failure: unknown): Message => ({
  kind: 'error',
  key,
  detail: failureMessage(failure),
})

export interface MessageProps {
  message: Message | undefined
  setMessage: (message: Message | undefined) => void
}

/** Scrolls to each new message, because the pressed button can be far below the message on a phone. */
export function MessageNotice({ message }: Pick<MessageProps, 'message'>) {
  const { t } = useTranslation()
  const container = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // Don't return this call's result: some browsers return a promise, but React expects a clean-up function.
    container.current?.scrollIntoView({ block: 'nearest' })
  }, [message])
  if (!message) return null
  return (
    <div ref={container}>
      <Notice kind={message.kind}>
        {message.kind === 'success' ? '✓' : '✗'} {t(message.key)}
        {message.detail}
      </Notice>
    </div>
  )
}
