import { Heart } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { playSuccessSound } from '@/learner/activity-kit/audio/sounds'
import { addFavoriteSentence, removeFavoriteSentence } from '@/learner/activity-kit/service'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { WordLookup } from '@/learner/activity-kit/WordLookup'
import { useAction, useDelayedAction } from '@/ui/action'
import { Buffalo } from '@/ui/Buffalo'
import { Button, IconButton } from '@/ui/Button'
import { SpokenSentence } from './SpokenSentence'
import { StepControls } from './StepControls'
import type { TaskProgress } from './types'
import { useStepAudio } from './useStepAudio'

interface Props {
  progress: TaskProgress
  taskProgress: TaskProgress[]
  currentTaskIndex: number
  setCurrentTaskIndex: (index: number) => void
  /** Called when the learner presses the next button. */
  onNext: () => void
  /** Called after a correct spoken answer, unless the learner opens another step first. */
  onAnswered: () => void
  /** Updates the sentence in every step that uses it. */
  markFavorite: (sentenceId: number, isFavorite: boolean) => void
}

const scoreLabels = {
  title: 'standardPages:task.pronunciationScore',
  excellent: 'standardPages:task.excellent',
  good: 'standardPages:task.good',
  needsImprovement: 'standardPages:task.needImprovement',
}

const nextButtonDelay = 500
const nextStepDelay = 1500

/** Shows one step of a task. Give each step its own `key`, because the progress is component state. */
export function TaskProgressView(props: Props) {
  const { progress, currentTaskIndex, setCurrentTaskIndex, taskProgress, onNext, onAnswered } =
    props
  const { t } = useTranslation()
  const { sentence, type } = progress
  const isSpeaking = type !== 'guide' && type !== 'video'
  const [isHintVisible, setHintVisible] = useState(false)
  const [isNextAllowed, setNextAllowed] = useState(type === 'guide')
  const [isAnswered, setAnswered] = useState(false)
  const [wasRecognized, setWasRecognized] = useState(false)
  const [selectedWord, selectWord] = useState<string>()
  useDelayedAction(!isNextAllowed, nextButtonDelay, () => setNextAllowed(true))

  const recorder = useSpeechRecorder({
    expectedText: sentence?.name ?? '',
    expectedResponses: progress.expected_response ? [progress.expected_response] : [],
    onComplete: () => {
      playSuccessSound()
      setAnswered(true)
    },
    onTranscriptionComplete({ recognizedWords }) {
      if (recognizedWords.length) setWasRecognized(true) // the service can write "." for a silent recording
    },
  })
  const leaveStep = (openNext: () => void) => {
    setAnswered(false)
    recorder.reset()
    openNext()
  }
  const isLookingUpWord = selectedWord !== undefined
  useDelayedAction(isAnswered && !isLookingUpWord, nextStepDelay, () => leaveStep(onAnswered))
  const audio = useStepAudio(progress, isSpeaking)

  const [toggleFavorite] = useAction(async () => {
    if (!sentence) return
    try {
      const { id, is_favorite } = sentence
      await (is_favorite ? removeFavoriteSentence(id) : addFavoriteSentence(id))
      props.markFavorite(id, !is_favorite)
    } catch (error) {
      console.error('Error toggling favorite status:', error)
    }
  })

  // The button pressed in the previous step no longer exists, so the focus is lost. Focus the controls instead: their
  // label is the step's text, which a screen reader then reads.
  const textId = useId()
  const controls = useRef<HTMLElement>(null)
  useEffect(() => {
    if (document.activeElement === document.body) controls.current?.focus({ preventScroll: true })
  }, [])

  // In a task that was completed before, the learner has to speak again. One recognised attempt is enough, because the
  // service can write a word differently, such as "11" for "eleven".
  const mustSpeak = isSpeaking && progress.completed && !wasRecognized
  const isLast = currentTaskIndex === taskProgress.length - 1
  const heardWords = new Set([...recorder.correctWords, ...recorder.recognizedWords])
  const meaning = translationOrVietnamese(sentence?.translations?.name, sentence?.translate_vn)
  return (
    <>
      <div
        id={textId}
        className="animate-rise mx-auto flex w-full max-w-3xl grow flex-col items-center justify-center px-4 pt-4 pb-44 text-center sideways:flex-row sideways:gap-4 sideways:pb-28"
      >
        <Buffalo className={`-mb-1 w-32 sm:w-40 ${sentence ? 'low:hidden' : 'sideways:hidden'}`} />
        {type === 'guide' && (
          <section className="w-full space-y-3 rounded-3xl bg-white p-6 shadow-sm sm:p-10">
            <h2 className="text-2xl font-bold">{progress.translations?.name || progress.name}</h2>
            <p className="whitespace-pre-line text-slate-700">
              {progress.translations?.description || progress.description}
            </p>
          </section>
        )}
        {sentence && (
          <section className="relative w-full space-y-3 rounded-3xl bg-white p-6 pt-12 shadow-sm sm:px-10">
            <IconButton
              icon={Heart}
              label={t('standardPages:task.favorite')}
              aria-pressed={Boolean(sentence.is_favorite)}
              onClick={toggleFavorite}
              className="absolute top-2 right-2"
              iconClass={sentence.is_favorite ? 'size-5 fill-red-600 text-red-600' : 'size-5'}
            />
            {isSpeaking && (
              <SpokenSentence
                progress={progress}
                text={sentence.name}
                heardWords={heardWords}
                isHintVisible={isHintVisible}
                onLookUp={selectWord}
              />
            )}
            {sentence.ipa && (
              <p lang="en" className="text-slate-600">
                {formatIpa(sentence.ipa)}
              </p>
            )}
            {isSpeaking && <PhraseLine {...meaning} className="text-lg text-slate-700" />}
          </section>
        )}
        {/* The size is fixed, so that the sentence doesn't move when the score appears. Below a long sentence, the score
            sticks to the controls. The score is as wide as the sentence, so that no words show beside it. */}
        <div
          className={`sticky bottom-36 flex h-24 w-full shrink-0 low:h-18 ${isSpeaking ? 'sideways:w-48' : 'low:hidden'}`}
        >
          <PronunciationScoreRing
            className="mt-1 w-full justify-center bg-ground pb-1"
            score={recorder.pronunciationScore}
            labels={scoreLabels}
          />
        </div>
      </div>

      <section
        ref={controls}
        tabIndex={-1}
        aria-labelledby={textId}
        className="fixed inset-x-0 bottom-0 z-20 border-t border-line bg-white px-4 pt-3 pb-[max(0.75rem,env(safe-area-inset-bottom))] outline-none"
      >
        <div className="mx-auto flex max-w-2xl flex-col gap-3 sideways:flex-row sideways:items-center sideways:gap-8">
          <div className="flex h-16 items-center justify-center gap-8 low:empty:hidden">
            {isSpeaking && (
              <StepControls
                recorder={recorder}
                audio={audio}
                hasHint={type === 'fill' || type === 'speak_hidden'}
                isHintVisible={isHintVisible}
                setHintVisible={setHintVisible}
              />
            )}
          </div>
          {/* The height is fixed, so that the record button doesn't move when the next button appears. */}
          <div className="flex min-h-11 grow gap-3">
            {currentTaskIndex > 0 && (
              <Button
                look="secondary"
                className="grow"
                disabled={audio.areStepButtonsLocked}
                onClick={() => setCurrentTaskIndex(currentTaskIndex - 1)}
              >
                {t('standardPages:task.back')}
              </Button>
            )}
            {!mustSpeak && (
              <Button
                className="grow"
                disabled={!isNextAllowed || audio.areStepButtonsLocked}
                onClick={() => leaveStep(onNext)}
              >
                {t(isLast ? 'standardPages:task.complete' : 'standardPages:task.next')}
              </Button>
            )}
          </div>
        </div>
      </section>
      {selectedWord && (
        <WordLookup key={selectedWord} word={selectedWord} onClose={() => selectWord(undefined)} />
      )}
    </>
  )
}
