import { Lightbulb, LoaderCircle, Mic, Square, Volume2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { IconButton, useFocusable } from '@/ui/Button'

interface Props {
  recorder: ReturnType<typeof useSpeechRecorder>
  audio: { isPlaying: boolean; play: () => void }
  hasHint: boolean
  isHintOn: boolean
  setHintOn: (isOn: boolean) => void
}

/** What a spoken step is worked with: hear it, say it, see its hidden words. */
export function StepControls({ recorder, audio, hasHint, isHintOn, setHintOn }: Props) {
  const { t } = useTranslation()
  const { isRecording, isTranscribing, startRecording, stopRecording } = recorder
  const [label, look, Icon] = isRecording
    ? (['speechRecognition:stopRecording', 'animate-pulse bg-red-700', Square] as const)
    : isTranscribing
      ? (['speechRecognition:analyzing', 'bg-orange-700', LoaderCircle] as const)
      : (['speechRecognition:startRecording', 'bg-blue-600 hover:bg-blue-700', Mic] as const)
  const record = useFocusable({
    disabled: audio.isPlaying || isTranscribing,
    onClick: () => void (isRecording ? stopRecording() : startRecording()),
  })
  return (
    <>
      <IconButton
        icon={Volume2}
        label={t('standardPages:task.listenAgain')}
        className="size-12 bg-slate-100"
        onClick={() => {
          void stopRecording()
          audio.play()
        }}
      />
      <button
        {...record}
        type="button"
        aria-label={t(label)}
        title={t(label)}
        className={`inline-flex size-16 items-center justify-center rounded-full text-white shadow-lg disabled:opacity-60 aria-disabled:opacity-60 ${look}`}
      >
        <Icon aria-hidden className={`size-7 ${isTranscribing ? 'animate-spin' : ''}`} />
      </button>
      <IconButton
        icon={Lightbulb}
        label={t(isHintOn ? 'standardPages:task.hideHint' : 'standardPages:task.showHint')}
        disabled={!hasHint}
        className={`size-12 ${isHintOn ? 'bg-orange-100 text-link' : 'bg-slate-100'}`}
        onClick={() => setHintOn(!isHintOn)}
      />
    </>
  )
}
