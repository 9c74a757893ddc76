import { LoaderCircle, Mic } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useKeepFocusWhenDisabled } from '@/ui/Button'
import { getRating } from './PronunciationScoreRing'

const sizes = {
  small: { padding: 'p-2.5', iconSize: 'size-5' },
  medium: { padding: 'p-4', iconSize: 'size-6' },
  large: { padding: 'p-5 md:p-6', iconSize: 'size-8 md:size-10' },
}

const stageStyles = {
  starting: {
    title: 'speechRecognition:preparing',
    buttonClass: 'bg-blue-600 ring-blue-200 hover:bg-blue-700',
    Icon: LoaderCircle,
    iconAnimation: 'animate-spin',
  },
  listening: {
    title: 'speechRecognition:stopRecording',
    buttonClass: 'animate-pulse bg-green-700 ring-green-200',
    Icon: Mic,
    iconAnimation: 'animate-bounce',
  },
  analyzing: {
    title: 'speechRecognition:analyzing',
    buttonClass: 'bg-orange-700 ring-orange-200',
    Icon: LoaderCircle,
    iconAnimation: 'animate-spin',
  },
  ready: {
    title: 'speechRecognition:startRecording',
    buttonClass: 'bg-blue-600 ring-blue-200 hover:bg-blue-700',
    Icon: Mic,
    iconAnimation: '',
  },
}

/** A button to start and stop a recording. Each press calls `onToggle`. */
export function RecordButton({
  isStarting,
  isListening,
  isAnalyzing,
  onToggle,
  disabled = false,
  className = '',
  size = 'large',
  score,
}: {
  /** Whether the microphone is being opened. A press then cancels the recording. */
  isStarting?: boolean
  isListening: boolean
  isAnalyzing: boolean
  onToggle: () => void
  disabled?: boolean
  className?: string
  size?: keyof typeof sizes
  /** Score of the last recording, which determines the button's colour. */
  score?: number | null
}) {
  const { t, i18n } = useTranslation()
  const stage = isStarting
    ? 'starting'
    : isListening
      ? 'listening'
      : isAnalyzing
        ? 'analyzing'
        : 'ready'
  const { title, buttonClass: stageClass } = stageStyles[stage]
  // `isListening` can stay true while the recording is being scored. The button then keeps its recording colour, but
  // shows the icon for scoring.
  const iconStage = isAnalyzing ? 'analyzing' : stage
  const { Icon, iconAnimation } = stageStyles[iconStage]
  const isScored = stage === 'ready' && score != null
  const colorClass = isScored ? getRating(score).buttonClass : stageClass
  const { padding, iconSize } = sizes[size]
  const buttonProps = useKeepFocusWhenDisabled({
    disabled: disabled || isAnalyzing,
    onClick: onToggle,
  })
  return (
    <button
      type="button"
      lang={i18n.language} // the texts around the button may be in another language
      title={t(title)}
      aria-label={t(title)}
      {...buttonProps}
      className={`inline-flex shrink-0 self-center rounded-full text-white ring-4 transition-colors disabled:cursor-not-allowed disabled:opacity-60 aria-disabled:cursor-not-allowed aria-disabled:opacity-60 ${colorClass} ${padding} ${className}`}
    >
      <Icon aria-hidden className={`${iconSize} ${iconAnimation}`} />
    </button>
  )
}
