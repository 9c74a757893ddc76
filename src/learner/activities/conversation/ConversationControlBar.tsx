import { ArrowRight, Languages, LoaderCircle, Mic, Speech, Square } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/ui/Button'

interface Props {
  /** Disables the record button only. */
  disabled?: boolean
  showVietnamese: boolean
  showIPA: boolean
  onToggleHint: () => void
  onToggleIPA: () => void
  onToggleRecording: () => void
  onNextMessage: () => void
  /** Whether the microphone is being opened. */
  isStarting?: boolean
  isListening?: boolean
  isAnalyzing?: boolean
  isProcessingNext?: boolean
  nextButtonDisabled?: boolean
}

const toggleClass = 'aria-pressed:bg-orange-100 aria-pressed:text-link'
// The buttons use `aria-disabled`, because a `disabled` button would lose the keyboard focus between two lines.
const disabledClass = 'aria-disabled:cursor-not-allowed aria-disabled:opacity-55'

export function ConversationControlBar({
  disabled = false,
  showVietnamese,
  showIPA,
  onToggleHint,
  onToggleIPA,
  onToggleRecording,
  onNextMessage,
  isStarting = false,
  isListening = false,
  isAnalyzing = false,
  isProcessingNext = false,
  nextButtonDisabled = false,
}: Props) {
  const { t } = useTranslation()
  const text = (key: string) => t(`standardPages:conversation.${key}`)
  const isWaiting = isStarting || isAnalyzing
  const RecordIcon = isWaiting ? LoaderCircle : isListening ? Square : Mic
  const recordClass = disabled
    ? 'bg-slate-500'
    : !isStarting && (isListening || isAnalyzing)
      ? 'bg-red-700 ring-4 ring-red-200'
      : 'bg-blue-600 hover:bg-blue-700'
  const recordLabel = isStarting
    ? t('speechRecognition:preparing')
    : text(isListening ? 'stopRecording' : 'startRecording')
  return (
    <div className="sticky bottom-4 z-10 mx-auto mt-10 grid w-full max-w-sm grid-cols-[1fr_auto_1fr] items-center rounded-full border border-line bg-white px-4 py-2 shadow-lg">
      <div className="flex gap-1">
        <IconButton
          icon={Languages}
          label={text('toggleTranslation')}
          aria-pressed={showVietnamese}
          className={toggleClass}
          onClick={onToggleHint}
        />
        <IconButton
          icon={Speech}
          label={text('toggleIPAPhonetic')}
          aria-pressed={showIPA}
          className={toggleClass}
          onClick={onToggleIPA}
        />
      </div>
      <button
        type="button"
        aria-label={recordLabel}
        title={recordLabel}
        aria-disabled={disabled}
        className={`-mt-8 inline-flex size-16 items-center justify-center rounded-full text-white shadow-lg ${recordClass} ${disabledClass}`}
        onClick={() => !disabled && onToggleRecording()}
      >
        <RecordIcon aria-hidden className={`size-7 ${isWaiting ? 'animate-spin' : ''}`} />
      </button>
      <IconButton
        icon={isProcessingNext ? LoaderCircle : ArrowRight}
        label={text('pleaseSpeak')}
        aria-disabled={nextButtonDisabled}
        className={`ml-auto bg-slate-100 ${disabledClass}`}
        iconClass={`size-5 ${isProcessingNext ? 'animate-spin' : ''}`}
        onClick={() => !nextButtonDisabled && onNextMessage()}
      />
    </div>
  )
}
