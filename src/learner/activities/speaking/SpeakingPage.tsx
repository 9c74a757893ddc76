import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { useExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { sentenceMeaning } from '@/learner/activity-kit/sentences/texts'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { maskText } from '@/learner/activity-kit/words'
import { Buffalo } from '@/ui/Buffalo'
import { Button } from '@/ui/Button'
import { PlayerBar } from '@/ui/PlayerBar'
import { KeyList, SentenceFrame, sentenceClass } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { useSentencePlayback } from '../sentencePlayback'
import { type AnnotationVisibility, withAnnotationVisibility } from '../annotationVisibility'
import { NextButton, PreviousButton } from '../StepButtons'
import { useReadingAloud } from './reading'

function SpeakingPage({ annotationVisibility }: { annotationVisibility: AnnotationVisibility }) {
  const { t } = useTranslation()
  const { speakingId = '' } = useParams()
  const [isSentenceMasked, setSentenceMasked] = useState(false) // in the page, so that a retry keeps it
  const texts = {
    title: t('standardPages:speaking.title'),
    loading: t('standardPages:speaking.loadingLesson'),
    error: t('standardPages:speaking.loadError'),
    notFound: t('standardPages:speaking.notFound'),
  }
  return (
    <SentenceLesson
      exerciseId={speakingId}
      audioPrefetch={{ logLabel: 'speaking exercise' }}
      texts={texts}
    >
      {(lesson) => (
        <Speaking
          {...lesson}
          annotationVisibility={annotationVisibility}
          isSentenceMasked={isSentenceMasked}
          setSentenceMasked={setSentenceMasked}
        />
      )}
    </SentenceLesson>
  )
}
export default withAnnotationVisibility(lessonPage(SpeakingPage))

interface Props extends SentenceLessonProps {
  annotationVisibility: AnnotationVisibility
  isSentenceMasked: boolean
  setSentenceMasked: (isMasked: boolean) => void
}

function Speaking({
  exercise,
  sentences,
  attempt,
  annotationVisibility,
  isSentenceMasked,
  setSentenceMasked,
}: Props) {
  const { t } = useTranslation()
  const progress = useExerciseProgress(sentences, attempt)
  const playback = useSentencePlayback(progress, exercise)
  const [isListOpen, setListOpen] = useState(false)
  const reading = useReadingAloud(progress, playback)
  const { sentence } = progress

  useShortcuts({
    'Ctrl+Space': playback.toggle,
    'Ctrl+ArrowLeft': progress.previous,
    'Ctrl+ArrowRight': progress.next,
    Enter: reading.toggleRecording,
    'Ctrl+Enter': reading.toggleRecording,
  })

  const shortcutKeys = ['PlayPause', 'Record', 'Next', 'Previous', 'EnterRecord']
  return (
    <SentenceFrame
      header={
        <ActivityHeader
          title={
            exercise.translations?.title || exercise.title || t('standardPages:speaking.title')
          }
          backUrl={addresses.lessons}
          lessonId={exercise.lesson_id}
          guide={{
            title: t('standardPages:speaking.shortcuts'),
            content: (
              <KeyList
                lines={shortcutKeys.map((key) => t(`standardPages:speaking.shortcut${key}`))}
              />
            ),
            closeLabel: t('standardPages:speaking.understood'),
          }}
        />
      }
      sentences={sentences}
      progress={progress}
      annotationVisibility={annotationVisibility}
      isListOpen={isListOpen}
      closeList={() => setListOpen(false)}
    >
      <Buffalo className="mx-auto -mb-6 w-28 sm:w-36 low:hidden" />
      <section className="flex grow flex-col gap-4 rounded-2xl bg-white p-5 text-center shadow-sm sm:p-8 low:gap-2 low:p-4 sideways:grid sideways:grid-cols-2">
        <div className="mt-auto space-y-4 low:space-y-2 sideways:my-auto">
          <p lang="en" className={sentenceClass}>
            {reading.words.map(({ word, isHeard }, index) => (
              // oxlint-disable-next-line react/no-array-index-key -- the words never change their order
              <span key={index} className={isHeard ? 'text-green-700' : ''}>
                {isSentenceMasked && !isHeard ? maskText(word) : word}{' '}
              </span>
            ))}
          </p>
          {annotationVisibility.isIpaVisible && sentence.ipa && (
            <p lang="en" className="text-slate-600 italic">
              {sentence.ipa}
            </p>
          )}
          {annotationVisibility.isMeaningVisible && (
            <PhraseLine {...sentenceMeaning(sentence)} className="text-slate-700" />
          )}
        </div>
        {/* The height is fixed, so that the record button doesn't move when the score appears. Below a long sentence, the
            score sticks to the controls, except while the learner reads the sentence aloud again. */}
        <div
          className={`${reading.isListening || reading.isAnalyzing ? 'sideways:sticky' : 'sticky'} bottom-20 mb-auto flex h-14 items-center justify-center sideways:col-start-2 sideways:row-start-1 sideways:mb-20 sideways:self-end`}
        >
          <PronunciationScoreRing size="small" className="bg-white px-2" score={reading.score} />
        </div>

        {/* The controls stick to the bottom of the screen, where a thumb reaches them. */}
        <div className="sticky bottom-0 -my-3 grid grid-cols-[1fr_auto_1fr] items-center gap-2 bg-white py-3 sideways:col-start-2 sideways:row-start-1 sideways:self-end">
          <div className="text-left">
            <PreviousButton textGroup="speaking" progress={progress} />
          </div>
          <RecordButton
            size="medium"
            isStarting={reading.isStarting}
            isListening={reading.isListening}
            isAnalyzing={reading.isAnalyzing}
            disabled={playback.isPlaying || !reading.hasWords}
            onToggle={reading.toggleRecording}
          />
          <div className="text-right">
            <NextButton textGroup="speaking" progress={progress} isAnswered={reading.isDone} />
          </div>
        </div>
      </section>

      <section className="space-y-2 rounded-2xl bg-white p-4 shadow-sm max-lg:order-first low:order-first low:space-y-1 low:py-2 sideways:flex sideways:items-center sideways:gap-4 sideways:*:grow">
        <PlayerBar {...playback.playerBarProps} />
        <div className="flex flex-wrap justify-center gap-1">
          <Button
            look="quiet"
            className="text-sm"
            title={t('standardPages:speaking.changeSpeed')}
            onClick={playback.changeSpeed}
          >
            {t('standardPages:speaking.speed', { speed: `${playback.speed}x` })}
          </Button>
          <Button
            look="quiet"
            className="text-sm"
            title={t('standardPages:speaking.viewSentenceList')}
            onClick={() => setListOpen(true)}
          >
            {t('standardPages:speaking.sentence', {
              current: progress.position + 1,
              total: sentences.length,
            })}
          </Button>
          <Button
            look="quiet"
            className="text-sm"
            title={t(
              isSentenceMasked
                ? 'standardPages:speaking.showMasked'
                : 'standardPages:speaking.hideMasked',
            )}
            onClick={() => setSentenceMasked(!isSentenceMasked)}
          >
            {t(isSentenceMasked ? 'standardPages:speaking.show' : 'standardPages:speaking.hide')}
          </Button>
        </div>
      </section>
    </SentenceFrame>
  )
}
