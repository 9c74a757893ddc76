import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { Button } from '@/ui/Button'
import { PlayerBar } from '@/ui/PlayerBar'
import { KeyList, SentenceFrame } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { useSentencePlayback } from '../sentencePlayback'
import { type AnnotationVisibility, withAnnotationVisibility } from '../annotationVisibility'
import { NextButton, PreviousButton } from '../StepButtons'
import { WritingForm } from './WritingForm'

const shortcutLines = [
  '[Ctrl + ␣ (Space)]: Play/Pause',
  '[Ctrl + ⏎ (Enter)]: Check answer',
  '[Ctrl + ➡️] Next sentence',
  '[Ctrl + ⬅️] Previous sentence',
  '[Enter] Check answer',
]

function WritingPage({ annotationVisibility }: { annotationVisibility: AnnotationVisibility }) {
  const { t } = useTranslation()
  const { writingId = '' } = useParams()
  const texts = {
    title: t('standardPages:writing.title'),
    loading: t('standardPages:writing.loadingLesson'),
    error: t('standardPages:writing.loadError'),
    notFound: t('standardPages:writing.notFound'),
  }
  return (
    <SentenceLesson
      exerciseId={writingId}
      audioPrefetch={{ logLabel: 'writing exercise' }}
      texts={texts}
    >
      {(lesson) => <Writing {...lesson} annotationVisibility={annotationVisibility} />}
    </SentenceLesson>
  )
}
export default withAnnotationVisibility(lessonPage(WritingPage))

function Writing({
  exercise,
  sentences,
  attempt,
  annotationVisibility,
}: SentenceLessonProps & { annotationVisibility: AnnotationVisibility }) {
  const { t } = useTranslation()
  const progress = useExerciseProgress(sentences, attempt)
  const playback = useSentencePlayback(progress, exercise)
  const [isListOpen, setListOpen] = useState(false)
  const [hasWrongAnswer, setWrongAnswer] = useState(false)
  useEffect(() => setWrongAnswer(false), [progress.position])
  const inputRef = useRef<HTMLInputElement>(null)

  useShortcuts(
    {
      'Ctrl+Space': playback.toggle,
      'Ctrl+ArrowLeft': progress.previous,
      'Ctrl+ArrowRight': progress.next,
    },
    inputRef,
  )

  return (
    <SentenceFrame
      header={
        <ActivityHeader
          title={exercise.translations?.title || exercise.title || t('standardPages:writing.title')}
          backUrl={addresses.lessons}
          lessonId={exercise.lesson_id}
          guide={{
            title: t('learningHeader:guideTooltip'),
            content: <KeyList lines={shortcutLines} />,
            closeLabel: t('common:close'),
          }}
        />
      }
      sentences={sentences}
      progress={progress}
      annotationVisibility={annotationVisibility}
      isListOpen={isListOpen}
      closeList={() => setListOpen(false)}
    >
      <section className="space-y-3 rounded-2xl bg-white p-4 shadow-sm sideways:flex sideways:items-center sideways:gap-4 sideways:space-y-0 sideways:py-2 sideways:*:grow">
        <PlayerBar {...playback.playerBarProps} />
        <div className="flex flex-wrap justify-between gap-1">
          <PreviousButton textGroup="writing" progress={progress} />
          <Button
            look="quiet"
            className="px-2.5! text-sm"
            title={t('standardPages:writing.changeSpeed')}
            onClick={playback.changeSpeed}
          >
            {playback.speed}x
          </Button>
          <Button
            look="quiet"
            className="px-2.5! text-sm"
            title={t('standardPages:writing.viewSentenceList')}
            onClick={() => setListOpen(true)}
          >
            {progress.position + 1} / {sentences.length}
          </Button>
          <NextButton textGroup="writing" progress={progress} isAnswered={hasWrongAnswer} />
        </div>
      </section>
      <WritingForm
        progress={progress}
        inputRef={inputRef}
        hasWrongAnswer={hasWrongAnswer}
        onIncorrect={() => setWrongAnswer(true)}
      />
    </SentenceFrame>
  )
}
