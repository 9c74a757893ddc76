import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { failureText } from '@/api/request'
import { Notice } from '@/ui/Notice'

/** The last outcome on the profile page. The form and the password dialog show the same one. */
export interface Message {
  kind: 'success' | 'error'
  key: string
  /** What the server said about it. */
  detail?: string
}

export const successMessage = (key: string): Message => ({ kind: 'success', key })
export const errorMessage = (key: string): Message => ({ kind: 'error', key })
export const serverErrorMessage = (key: string, failure: unknown): Message => ({
  kind: 'error',
  key,
  detail: failureText(failure),
})

export interface MessageProps {
  message: Message | undefined
  setMessage: (message: Message | undefined) => void
}

/** On a phone the button that was pressed can be a screen below it, so a new message comes into sight. */
export function MessageNotice({ message }: Pick<MessageProps, 'message'>) {
  const { t } = useTranslation()
  const container = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // Some browsers return a promise here, which must not become the effect's clean-up.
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
