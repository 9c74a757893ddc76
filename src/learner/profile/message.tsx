import { useTranslation } from 'react-i18next'
import { serverMessage } from '@/api/request'
import { Notice } from '@/ui/Notice'

/** The last outcome on the profile page. The form and the password dialog show the same one. */
export interface Message {
  kind: 'success' | 'error'
  key: string
  /** What the server said about it. */
  detail?: string
}

export const success = (key: string): Message => ({ kind: 'success', key })
export const refusal = (key: string): Message => ({ kind: 'error', key })
export const failed = (key: string, failure: unknown): Message => ({
  kind: 'error',
  key,
  detail: serverMessage(failure) ?? (failure as Error).message,
})

export interface MessageProps {
  message: Message | undefined
  setMessage: (message: Message | undefined) => void
}

export function MessageNotice({ message }: Pick<MessageProps, 'message'>) {
  const { t } = useTranslation()
  if (!message) return null
  return (
    <Notice kind={message.kind}>
      {message.kind === 'success' ? '✓' : '✗'} {t(message.key)}
      {message.detail}
    </Notice>
  )
}
