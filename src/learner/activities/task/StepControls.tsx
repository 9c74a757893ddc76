import { Lightbulb, LoaderCircle, Mic, Square, Volume2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { IconButton, useKeepFocusWhenDisabled } from '@/ui/Button'

interface Props {
  recorder: ReturnType<typeof useSpeechRecorder>
  audio: { isPlaying: boolean; play: () => void }
  hasHint: boolean
  isHintVisible: boolean
  setHintVisible: (isOn: boolean) => void
}

/** Buttons to replay the sentence, to record an answer and to reveal hidden words. */
export function StepControls({ recorder, audio, hasHint, isHintVisible, setHintVisible }: Props) {
  const { t } = useTranslation()
  const { isStarting, isRecording, isTranscribing, startRecording, stopRecording } = recorder
  const [label, buttonClass, Icon] = isStarting
    ? (['speechRecognition:preparing', 'bg-blue-600 hover:bg-blue-700', LoaderCircle] as const)
    : isRecording
      ? (['speechRecognition:stopRecording', 'animate-pulse bg-red-700', Square] as const)
      : isTranscribing
        ? (['speechRecognition:analyzing', 'bg-orange-700', LoaderCircle] as const)
        : (['speechRecognition:startRecording', 'bg-blue-600 hover:bg-blue-700', Mic] as const)
  const recordButtonProps = useKeepFocusWhenDisabled({
    disabled: audio.isPlaying || isTranscribing,
    onClick: isRecording ? stopRecording : startRecording,
  })
  return (
    <>
      <IconButton
        icon={Volume2}
        label={t('standardPages:task.listenAgain')}
        className="size-12 bg-slate-100"
        data-fast-presses="all"
        onClick={() => {
          void stopRecording() // also in a step without a sound
          audio.play()
        }}
      />
      <button
        {...recordButtonProps}
        type="button"
        aria-label={t(label)}
        title={t(label)}
        className={`inline-flex size-16 items-center justify-center rounded-full text-white shadow-lg disabled:opacity-60 aria-disabled:opacity-60 ${buttonClass}`}
      >
        <Icon aria-hidden className={`size-7 ${Icon === LoaderCircle ? 'animate-spin' : ''}`} />
      </button>
      <IconButton
        icon={Lightbulb}
        label={t(isHintVisible ? 'standardPages:task.hideHint' : 'standardPages:task.showHint')}
        disabled={!hasHint}
        className={`size-12 ${isHintVisible ? 'bg-orange-100 text-link' : 'bg-slate-100'}`}
        onClick={() => setHintVisible(!isHintVisible)}
      />
    </>
  )
}
