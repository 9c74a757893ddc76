/*
 * Runs one fill-in exercise: the learner types or speaks the missing word, checks it, sees the
 * result and continues. Typing and speech both write to `answer`, and `result` stays undefined
 * until the check, which reports to the parent and locks the item. The same check button and Enter
 * key then move on. The parent counts the answers and chooses the next item, while this component
 * keeps what belongs to a single item, including its sound and its recorder.
 */
import { LoaderCircle, Mic, Square } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { enterShortcuts, useShortcuts } from '@/learner/activity-kit/shortcuts'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { Button, IconButton } from '@/ui/Button'
import { isDialogOpen } from '@/ui/navigation'
import { ProgressBar } from '@/ui/ProgressBar'
import { toast } from '@/ui/toast'
import { createCloze, isCorrectAnswer, getItemContent } from './cloze'
import { ClozeText, type Result } from './ClozeText'
import { QuickLearningAudioButton, useAutoplayedSound } from './QuickLearningAudioButton'
import type { TopicStudyItem } from './service'

const focusDelay = 300

interface Props {
  item: TopicStudyItem
  /**
   * Counts from zero. The page shows it plus one: index 0 of 5 items gives "1/5" and a progress
   * bar at 20 percent.
   */
  itemIndex: number
  totalItems: number
  /**
   * Called when a non-empty answer is checked, before `onNext`. An empty answer or a skipped item
   * doesn't call it, so the parent can leave skipped items out of its counts.
   */
  onAnswerSubmit: (isCorrect: boolean) => void
  onNext: () => void
  onSkip: () => void
}

/**
 * Asks for the missing word, typed or spoken. Give each item its own `key`, because the answer is component state.
 */
export function QuickLearningClozeItem({
  item,
  itemIndex,
  totalItems,
  onAnswerSubmit,
  onNext,
  onSkip,
}: Props) {
  const { t } = useTranslation()
  // The initializer runs once per mounted item, so typing and other renders keep the same cloze.
  // The answer is judged against the gap that the learner sees.
  const [cloze] = useState(() => createCloze(item))
  const [answer, setAnswer] = useState('')
  const [result, setResult] = useState<Result>()
  const { hint, audioUrl } = getItemContent(item)
  const sound = useAutoplayedSound(audioUrl)
  const inputRef = useRef<HTMLInputElement>(null)
  const focusField = () => inputRef.current?.focus()
  // Focus the field immediately, so that no typed letter is lost. Try again later, because the mode dialog may still
  // be closing.
  useEffect(() => {
    // Checks for a dialog at each of the two attempts, so that the field doesn't take the focus
    // out of a dialog that is still open.
    const focusUnlessDialogOpen = () => {
      if (!isDialogOpen()) focusField()
    }
    focusUnlessDialogOpen()
    const timer = setTimeout(focusUnlessDialogOpen, focusDelay)
    return () => clearTimeout(timer)
  }, [])

  // After an answer, the field is disabled and loses the focus, so focus the continue button. This also closes a phone's
  // keyboard, which would cover the result.
  const continueButton = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (result) continueButton.current?.focus()
  }, [result])

  const recorder = useSpeechRecorder({
    expectedText: cloze.expected,
    // The transcript replaces whatever is in the field. Outer spaces and one final full stop are
    // removed, so " Tea. " becomes "Tea". Once there is a result, the transcript is ignored,
    // because the field must keep showing the answer that was judged.
    onTranscriptionComplete: ({ transcript }) => {
      if (!result) setAnswer(transcript.trim().replace(/\.$/, ''))
    },
  })
  const { isStarting, isRecording, isTranscribing } = recorder
  // While the recorder is starting, the button shows a spinner instead of the stop icon, so that
  // the learner doesn't begin to speak too early.
  const isMicrophoneOpen = isRecording && !isStarting
  const toggleRecording = () => {
    // The record button disappears after the check, but its shortcut stays registered, so the
    // guard is needed here too.
    if (result) return
    if (isRecording) {
      void recorder.stopRecording()
      return focusField()
    }
    // Stop the item's audio: it contains the answer, and the microphone would record it.
    sound.stop()
    void recorder.startRecording()
  }

  // Serves both the button and the Enter key. The first successful call judges the answer, and the
  // next one, after the render with the result, moves on. Because of the early return, an item is
  // not counted twice.
  const checkAnswer = () => {
    if (result) return onNext()
    // Only spaces count as empty. The item then stays open, and the learner gets a message and the
    // focus back in the field.
    if (!answer.trim()) {
      toast.info(t('standardPages:interactive.pleaseEnterAnswer'))
      return focusField()
    }
    const isCorrect = isCorrectAnswer(answer, cloze)
    // Ends the use of the recorder for this item before the result appears, because the result
    // locks the field and hides the record button.
    recorder.reset()
    setResult(isCorrect ? 'correct' : 'incorrect')
    onAnswerSubmit(isCorrect)
  }
  // Alt+S still works after the check, when the skip button is gone. Without this condition, it
  // would call `onSkip` for an item that has already been counted.
  const skip = () => {
    if (!result) onSkip()
  }
  useShortcuts(
    {
      ...enterShortcuts(checkAnswer),
      'Ctrl+Space': sound.toggle,
      'Cmd+Space': sound.toggle,
      'Alt+S': skip,
      'Alt+R': toggleRecording,
    },
    inputRef,
    { plainKeysWorkOutsideField: true },
  )

  return (
    <div className="mx-auto flex w-full max-w-2xl grow flex-col gap-5 px-4 py-5 low:gap-3 low:py-3 sideways:grid sideways:max-w-3xl sideways:grid-cols-2 sideways:grid-rows-[auto_1fr] sideways:gap-x-6">
      <div className="space-y-2 sideways:col-span-2">
        <p className="flex justify-between font-semibold">
          <span>{t('standardPages:interactive.dailyLesson')}</span>
          <span>
            {itemIndex + 1}/{totalItems}
          </span>
        </p>
        <ProgressBar percent={((itemIndex + 1) / totalItems) * 100} />
      </div>

      <section className="flex grow flex-col items-center justify-center gap-6 rounded-3xl bg-white p-5 text-center shadow-sm sm:max-h-112 low:max-h-none low:gap-4">
        <ClozeText
          cloze={cloze}
          hint={hint}
          answer={answer}
          result={result}
          inputRef={inputRef}
          onChange={setAnswer}
        />
        <WithShortcutHint hintKey="ctrlSpace">
          <QuickLearningAudioButton sound={sound} />
        </WithShortcutHint>
      </section>

      <div className="grid grid-cols-[1fr_auto_1fr] items-start gap-3 sideways:self-center">
        {result ? (
          <span className="col-span-2" />
        ) : (
          <>
            <WithShortcutHint hintKey="altS">
              <Button look="secondary" className="w-full" title="Skip (Alt + S)" onClick={skip}>
                {t('standardPages:interactive.skip')}
              </Button>
            </WithShortcutHint>
            <WithShortcutHint hintKey="altR">
              <IconButton
                icon={isMicrophoneOpen ? Square : isStarting || isTranscribing ? LoaderCircle : Mic}
                label={isStarting ? t('speechRecognition:preparing') : 'Record (Alt + R)'}
                aria-pressed={isMicrophoneOpen}
                className={`size-12 text-white ${isMicrophoneOpen ? 'animate-pulse bg-red-700 hover:bg-red-800' : 'bg-blue-600 hover:bg-blue-700'}`}
                iconClass={`size-6 ${isStarting || isTranscribing ? 'animate-spin' : ''}`}
                onClick={toggleRecording}
              />
            </WithShortcutHint>
          </>
        )}
        <WithShortcutHint hintKey="enter">
          <Button
            ref={continueButton}
            title="Enter"
            className={`w-full ${result === 'correct' ? 'bg-green-700 text-white hover:bg-green-800' : ''}`}
            onClick={checkAnswer}
          >
            {t(`standardPages:interactive.${result ? 'continue' : 'check'}`)}
          </Button>
        </WithShortcutHint>
      </div>
    </div>
  )
}

/** Shows a control with its keyboard shortcut below. */
function WithShortcutHint({ hintKey, children }: { hintKey: string; children: ReactNode }) {
  // On narrow screens, the hints are hidden, except the one with the key "ctrlSpace", which stays
  // visible at every width.
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-1">
      {children}
      <span className={`text-xs text-slate-600 ${hintKey === 'ctrlSpace' ? '' : 'max-md:hidden'}`}>
        {t(`standardPages:interactive.${hintKey}`)}
      </span>
    </div>
  )
}
