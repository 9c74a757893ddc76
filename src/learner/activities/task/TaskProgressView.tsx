import { Heart, Lightbulb, LoaderCircle, Mic, Square, Volume2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { playSuccessSound } from '@/learner/activity-kit/audio/sounds'
import { addFavoriteSentence, removeFavoriteSentence } from '@/learner/activity-kit/service'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { useAction, useStable } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { SpokenSentence } from './SpokenSentence'
import type { TaskProgress } from './types'
import { useStepAudio } from './useStepAudio'
import { WordLookup } from './WordLookup'

interface Props {
  progress: TaskProgress
  taskProgress: TaskProgress[]
  currentTaskIndex: number
  setCurrentTaskIndex: (index: number) => void
  /** The step is done: the next one follows, or the lesson ends. */
  onComplete: (isComplete: true) => void
  /** Outlives the step, for when the learner comes back to it. */
  isFavorite: boolean
  setFavorite: (isFavorite: boolean) => void
}

const scoreLabels = {
  title: 'standardPages:task.pronunciationScore',
  excellent: 'standardPages:task.excellent',
  good: 'standardPages:task.good',
  needsImprovement: 'standardPages:task.needImprovement',
}

const untilNextIsAllowed = 500
const untilNextStep = 1500

/** One step of a task with its drill; rendered anew for each step. */
export function TaskProgressView(props: Props) {
  const { progress, currentTaskIndex, setCurrentTaskIndex, taskProgress, onComplete } = props
  const { t } = useTranslation()
  const { sentence, type } = progress
  const isSpeaking = type !== 'guide' && type !== 'video'
  const hasHint = type === 'fill' || type === 'speak_hidden'
  const [isHintOn, setHintOn] = useState(false)
  const [isNextAllowed, setNextAllowed] = useState(type === 'guide')
  const [lookedUp, lookUp] = useState<string>()
  const pendingStep = useRef<ReturnType<typeof setTimeout>>(undefined)

  useEffect(() => {
    const timer = setTimeout(() => setNextAllowed(true), untilNextIsAllowed)
    return () => {
      clearTimeout(timer)
      clearTimeout(pendingStep.current)
    }
  }, [])

  const recorder = useSpeechRecorder({
    expectedText: sentence?.name ?? '',
    expectedResponses: progress.expected_response ? [progress.expected_response] : [],
    onComplete: () => {
      playSuccessSound()
      clearTimeout(pendingStep.current)
      pendingStep.current = setTimeout(goOn, untilNextStep)
    },
  })
  const goOn = useStable(() => {
    clearTimeout(pendingStep.current)
    recorder.reset()
    onComplete(true)
  })
  const audio = useStepAudio(progress, isSpeaking)

  const [toggleFavorite] = useAction(async () => {
    if (!sentence) return
    try {
      const { isFavorite } = props
      await (isFavorite ? removeFavoriteSentence(sentence.id) : addFavoriteSentence(sentence.id))
      props.setFavorite(!isFavorite)
    } catch (error) {
      console.error('Error toggling favorite status:', error)
    }
  })

  const isLast = currentTaskIndex === taskProgress.length - 1
  const heard = new Set([...recorder.correctWords, ...recorder.recognizedWords])
  const meaning = sentence?.translations?.name || sentence?.translate_vn
  return (
    <>
      <div className="animate-rise mx-auto flex w-full max-w-2xl grow flex-col items-center justify-center gap-5 px-4 pt-6 pb-56 text-center">
        {type === 'guide' && (
          <section className="w-full space-y-3 rounded-2xl bg-white p-6 shadow-sm">
            <h2 className="text-2xl font-bold">{progress.translations?.name || progress.name}</h2>
            <p className="whitespace-pre-line text-slate-700">
              {progress.translations?.description || progress.description}
            </p>
          </section>
        )}
        {sentence && (
          <section className="relative w-full space-y-3 rounded-2xl bg-white p-6 pt-12 shadow-sm">
            <IconButton
              icon={Heart}
              label={t('standardPages:task.favorite')}
              aria-pressed={props.isFavorite}
              onClick={toggleFavorite}
              className="absolute top-2 right-2"
              iconClass={props.isFavorite ? 'size-5 fill-red-600 text-red-600' : 'size-5'}
            />
            {isSpeaking && (
              <SpokenSentence
                progress={progress}
                text={sentence.name}
                heard={heard}
                isHintOn={isHintOn}
                onLookUp={lookUp}
              />
            )}
            {sentence.ipa && <p className="text-slate-600">{formatIpa(sentence.ipa)}</p>}
            {isSpeaking && meaning && <p className="text-lg text-slate-700">{meaning}</p>}
          </section>
        )}
        <PronunciationScoreRing score={recorder.pronunciationScore} labels={scoreLabels} />
      </div>

      <footer className="fixed inset-x-0 bottom-0 z-20 border-t border-line bg-white px-4 pt-3 pb-[max(0.75rem,env(safe-area-inset-bottom))]">
        <div className="mx-auto max-w-2xl space-y-3">
          <div className="flex h-16 items-center justify-center gap-8">
            {isSpeaking && (
              <>
                <IconButton
                  icon={Volume2}
                  label={t('standardPages:task.listenAgain')}
                  className="size-12 bg-slate-100"
                  onClick={() => {
                    void recorder.stopRecording()
                    audio.play()
                  }}
                />
                <StepRecordButton
                  isRecording={recorder.isRecording}
                  isScoring={recorder.isTranscribing}
                  disabled={recorder.isTranscribing || audio.isPlaying}
                  onClick={() =>
                    void (recorder.isRecording
                      ? recorder.stopRecording()
                      : recorder.startRecording())
                  }
                />
                <IconButton
                  icon={Lightbulb}
                  label={t(
                    isHintOn ? 'standardPages:task.hideHint' : 'standardPages:task.showHint',
                  )}
                  aria-pressed={isHintOn}
                  disabled={!hasHint}
                  className={`size-12 ${isHintOn ? 'bg-orange-100 text-link' : 'bg-slate-100'}`}
                  onClick={() => setHintOn(!isHintOn)}
                />
              </>
            )}
          </div>
          <div className="flex gap-3">
            {currentTaskIndex > 0 && (
              <Button
                look="secondary"
                className="grow"
                disabled={audio.isLocked}
                onClick={() => setCurrentTaskIndex(currentTaskIndex - 1)}
              >
                {t('standardPages:task.back')}
              </Button>
            )}
            {!(isSpeaking && progress.completed) && (
              <Button className="grow" disabled={!isNextAllowed || audio.isLocked} onClick={goOn}>
                {t(isLast ? 'standardPages:task.complete' : 'standardPages:task.next')}
              </Button>
            )}
          </div>
        </div>
      </footer>
      {lookedUp && <WordLookup key={lookedUp} word={lookedUp} onClose={() => lookUp(undefined)} />}
    </>
  )
}

function StepRecordButton(props: {
  isRecording: boolean
  isScoring: boolean
  disabled: boolean
  onClick: () => void
}) {
  const { t } = useTranslation()
  const [label, look, Icon] = props.isRecording
    ? (['speechRecognition:stopRecording', 'animate-pulse bg-red-700', Square] as const)
    : props.isScoring
      ? (['speechRecognition:analyzing', 'bg-orange-700', LoaderCircle] as const)
      : (['speechRecognition:startRecording', 'bg-blue-600 hover:bg-blue-700', Mic] as const)
  return (
    <button
      type="button"
      aria-label={t(label)}
      title={t(label)}
      disabled={props.disabled}
      onClick={props.onClick}
      className={`inline-flex size-16 items-center justify-center rounded-full text-white shadow-lg disabled:opacity-60 ${look}`}
    >
      <Icon aria-hidden className={`size-7 ${props.isScoring ? 'animate-spin' : ''}`} />
    </button>
  )
}
