import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { type ConversationMessage, getLineText } from './service'

interface Props {
  message: ConversationMessage
  /** Receives the stored path of the line's recording. */
  onPlayAudio: (path: string) => void
  showVietnamese: boolean
  showIPA: boolean
  /** Whether the learner speaks this line. */
  isUserRole: boolean
  roleAName: string
  roleBName: string
  /** Whether the learner should speak this line now. */
  isActive: boolean
  highlightedContent: ReactNode
}

const Avatar = ({ isUser, children }: { isUser: boolean; children: ReactNode }) => (
  <span
    aria-hidden
    className={`flex size-10 shrink-0 items-center justify-center rounded-full font-semibold text-white ${isUser ? 'bg-green-800' : 'bg-blue-700'}`}
  >
    {children}
  </span>
)

const rowClass = (isUser: boolean) => `flex items-start gap-2 ${isUser ? 'flex-row-reverse' : ''}`

export function ConversationMessageBubble({
  message,
  onPlayAudio,
  showVietnamese,
  showIPA,
  isUserRole,
  roleAName,
  roleBName,
  isActive,
  highlightedContent,
}: Props) {
  const { t } = useTranslation()
  const { role, sentence } = message
  const name = role === 'a' ? roleAName : roleBName
  const meaning = translationOrVietnamese(sentence?.translations?.name, sentence?.translate_vn)
  const bubbleClass = isUserRole
    ? 'rounded-tr-sm bg-green-800 text-white'
    : 'rounded-tl-sm border border-line bg-white'
  return (
    <li className={`animate-[rise_0.5s_0.05s_ease-out_both] ${rowClass(isUserRole)}`}>
      <Avatar isUser={isUserRole}>{Array.from(name)[0]}</Avatar>
      <div
        className={`flex max-w-[80%] flex-col gap-1 ${isUserRole ? 'items-end' : 'items-start'}`}
      >
        <p className="text-sm text-slate-600">
          {name}
          {isUserRole && ` ${t('standardPages:conversation.youLabel')}`}
        </p>
        <button
          type="button"
          title={t('standardPages:conversation.clickToPlayAudio')}
          className={`rounded-2xl px-4 py-2.5 text-left ${bubbleClass} ${isActive ? 'ring-4 ring-green-300' : ''}`}
          onClick={() => sentence?.audio && onPlayAudio(sentence.audio)}
        >
          <span lang="en" className="block text-lg wrap-anywhere">
            {highlightedContent || getLineText(message)}
          </span>
          {showIPA && sentence?.ipa && (
            <span lang="en" className="block">
              {formatIpa(sentence.ipa)}
            </span>
          )}
          {showVietnamese && meaning.text && (
            <span lang={meaning.lang} className="block italic">
              {meaning.text}
            </span>
          )}
        </button>
        {isActive && isUserRole && (
          <p className="text-sm font-medium text-green-800">
            {t('standardPages:conversation.startSpeaking')}
          </p>
        )}
      </div>
    </li>
  )
}

/** Shows animated dots until the next line appears. */
export function ConversationTypingIndicator({ isUser = false }: { isUser?: boolean }) {
  const { t } = useTranslation()
  return (
    <li className={`animate-pulse ${rowClass(isUser)}`}>
      <Avatar isUser={isUser}>...</Avatar>
      <span
        className={`flex gap-1 rounded-2xl px-4 py-4 ${isUser ? 'bg-green-800 text-white' : 'border border-line bg-white text-slate-500'}`}
      >
        <span className="sr-only">{t('standardPages:conversation.typing')}</span>
        {[0, 150, 300].map((delay) => (
          <span
            key={delay}
            aria-hidden
            className="size-2 animate-bounce rounded-full bg-current"
            style={{ animationDelay: `${delay}ms` }}
          />
        ))}
      </span>
    </li>
  )
}
