import { LoaderCircle, Mic, Square } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { isDialogOpen, useShortcuts } from '@/learner/activity-kit/shortcuts'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import { ignoreDoublePress } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { ProgressBar } from '@/ui/ProgressBar'
import { toast } from '@/ui/toast'
import { clozeOf, isRight, textsOf } from './cloze'
import { ClozeText, type Result } from './ClozeText'
import { QuickLearningAudioButton, useItemSound } from './QuickLearningAudioButton'
import type { TopicStudyItem } from './service'

const untilFocus = 300

interface Props {
  item: TopicStudyItem
  /** Counted from 0. */
  itemIndex: number
  totalItems: number
  onAnswerSubmit: (isCorrect: boolean) => void
  onNext: () => void
  onSkip: () => void
}

/** A word to fill in, by typing or by speaking; rendered anew for each item. */
export function QuickLearningClozeItem({
  item,
  itemIndex,
  totalItems,
  onAnswerSubmit,
  onNext,
  onSkip,
}: Props) {
  const { t } = useTranslation()
  const [cloze] = useState(() => clozeOf(item))
  const [answer, setAnswer] = useState('')
  const [result, setResult] = useState<Result>()
  const { hint, audioUrl } = textsOf(item)
  const sound = useItemSound(audioUrl)
  const field = useRef<HTMLInputElement>(null)
  const focus = () => field.current?.focus()
  // At once, or letters typed meanwhile would be lost; and again, since the choice before the first item closes slowly.
  useEffect(() => {
    const begin = () => {
      if (!isDialogOpen()) focus()
    }
    begin()
    const timer = setTimeout(begin, untilFocus)
    return () => clearTimeout(timer)
  }, [])

  // The field closes with the answer. The way on takes the focus, and a phone's keyboard makes room for the result.
  const goOn = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (result) goOn.current?.focus()
  }, [result])

  const recorder = useSpeechRecorder({
    expectedText: cloze.expected,
    onTranscriptionComplete: ({ transcript }) => {
      if (!result) setAnswer(transcript.trim().replace(/\.$/, ''))
    },
  })
  const { isRecording, isTranscribing } = recorder
  const toggleRecording = () => {
    if (result) return
    if (isRecording) {
      void recorder.stopRecording()
      return focus()
    }
    // The microphone would hear it, and with it the answer.
    sound.stop()
    void recorder.startRecording()
  }

  const checkAnswer = () => {
    if (result) return onNext()
    if (!answer.trim()) {
      toast.info(t('standardPages:interactive.pleaseEnterAnswer'))
      return focus()
    }
    const isCorrect = isRight(answer, cloze)
    recorder.reset()
    setResult(isCorrect ? 'correct' : 'incorrect')
    onAnswerSubmit(isCorrect)
  }
  const skip = () => {
    if (!result) onSkip()
  }
  useShortcuts(
    {
      Enter: checkAnswer,
      'Ctrl+Enter': checkAnswer,
      'Alt+Enter': checkAnswer,
      'Cmd+Enter': checkAnswer,
      'Ctrl+Space': sound.toggle,
      'Cmd+Space': sound.toggle,
      'Alt+S': skip,
      'Alt+R': toggleRecording,
    },
    field,
    true,
  )

  return (
    <div className="mx-auto flex w-full max-w-2xl grow flex-col gap-5 px-4 py-5">
      <div className="space-y-2">
        <p className="flex justify-between font-semibold">
          <span>{t('standardPages:interactive.dailyLesson')}</span>
          <span>
            {itemIndex + 1}/{totalItems}
          </span>
        </p>
        <ProgressBar percent={((itemIndex + 1) / totalItems) * 100} />
      </div>

      <section className="flex grow flex-col items-center justify-center gap-6 rounded-3xl bg-white p-5 text-center shadow-sm sm:max-h-112">
        <ClozeText
          cloze={cloze}
          hint={hint}
          answer={answer}
          result={result}
          field={field}
          onChange={setAnswer}
        />
        <Hinted hint="ctrlSpace">
          <QuickLearningAudioButton sound={sound} />
        </Hinted>
      </section>

      <div className="grid grid-cols-[1fr_auto_1fr] items-start gap-3">
        {result ? (
          <span className="col-span-2" />
        ) : (
          <>
            <Hinted hint="altS">
              <Button
                look="secondary"
                className="w-full"
                title="Skip (Alt + S)"
                {...ignoreDoublePress(skip)}
              >
                {t('standardPages:interactive.skip')}
              </Button>
            </Hinted>
            <Hinted hint="altR">
              <IconButton
                icon={isRecording ? Square : isTranscribing ? LoaderCircle : Mic}
                label="Record (Alt + R)"
                aria-pressed={isRecording}
                className={`size-12 text-white ${isRecording ? 'animate-pulse bg-red-700 hover:bg-red-800' : 'bg-blue-600 hover:bg-blue-700'}`}
                iconClass={`size-6 ${isTranscribing ? 'animate-spin' : ''}`}
                onClick={toggleRecording}
              />
            </Hinted>
          </>
        )}
        <Hinted hint="enter">
          <Button
            ref={goOn}
            title="Enter"
            className={`w-full ${result === 'correct' ? 'bg-green-700 text-white hover:bg-green-800' : ''}`}
            {...ignoreDoublePress(checkAnswer)}
          >
            {t(`standardPages:interactive.${result ? 'continue' : 'check'}`)}
          </Button>
        </Hinted>
      </div>
    </div>
  )
}

/** A control above the key that does the same. */
function Hinted({ hint, children }: { hint: string; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-1">
      {children}
      <span className={`text-xs text-slate-600 ${hint === 'ctrlSpace' ? '' : 'max-md:hidden'}`}>
        {t(`standardPages:interactive.${hint}`)}
      </span>
    </div>
  )
}
