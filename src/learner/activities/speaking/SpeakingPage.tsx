import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { useSentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { maskWord, sentenceMeaning } from '@/learner/activity-kit/sentences/texts'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { Buffalo } from '@/ui/Buffalo'
import { Button } from '@/ui/Button'
import { PlayerBar } from '@/ui/PlayerBar'
import { KeyList, SentenceFrame, heroText } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { useSentencePlayback } from '../sentencePlayback'
import { type ShownTexts, useShownTexts } from '../shownTexts'
import { NextButton, PreviousButton } from '../StepButtons'
import { useReading } from './reading'

function SpeakingPage() {
  const { t } = useTranslation()
  const { speakingId = '' } = useParams()
  const shown = useShownTexts(true)
  const [areWordsHidden, setWordsHidden] = useState(false)
  const texts = {
    title: t('standardPages:speaking.title'),
    loading: t('standardPages:speaking.loadingLesson'),
    error: t('standardPages:speaking.loadError'),
    notFound: t('standardPages:speaking.notFound'),
  }
  return (
    <SentenceLesson exerciseId={speakingId} prefetchFor="speaking exercise" texts={texts}>
      {(lesson) => (
        <Speaking
          {...lesson}
          shown={shown}
          areWordsHidden={areWordsHidden}
          hideWords={setWordsHidden}
        />
      )}
    </SentenceLesson>
  )
}
export default lessonPage(SpeakingPage)

interface Props extends SentenceLessonProps {
  shown: ShownTexts
  areWordsHidden: boolean
  hideWords: (hidden: boolean) => void
}

function Speaking({ exercise, sentences, attempt, shown, areWordsHidden, hideWords }: Props) {
  const { t } = useTranslation()
  const steps = useSentenceSteps(sentences, attempt)
  const playback = useSentencePlayback(steps, exercise)
  const [isListOpen, setListOpen] = useState(false)
  const reading = useReading(steps, playback)
  const { sentence } = steps

  useShortcuts({
    'Ctrl+Space': playback.toggle,
    'Ctrl+ArrowLeft': steps.previous,
    'Ctrl+ArrowRight': steps.next,
    Enter: reading.toggleRecording,
    'Ctrl+Enter': reading.toggleRecording,
  })

  const keys = ['PlayPause', 'Record', 'Next', 'Previous', 'EnterRecord']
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
              <KeyList lines={keys.map((key) => t(`standardPages:speaking.shortcut${key}`))} />
            ),
            close: t('standardPages:speaking.understood'),
          }}
        />
      }
      sentences={sentences}
      steps={steps}
      shown={shown}
      isListOpen={isListOpen}
      closeList={() => setListOpen(false)}
    >
      <Buffalo className="mx-auto -mb-6 w-28 sm:w-36" />
      <section className="flex grow flex-col gap-4 rounded-2xl bg-white p-5 text-center shadow-sm sm:p-8">
        <p lang="en" className={`mt-auto ${heroText}`}>
          {reading.words.map(({ word, isHeard }, place) => (
            // oxlint-disable-next-line react/no-array-index-key -- a word is its place in the sentence
            <span key={place} className={isHeard ? 'text-green-700' : ''}>
              {areWordsHidden && !isHeard ? maskWord(word) : word}{' '}
            </span>
          ))}
        </p>
        {shown.ipa && sentence.ipa && (
          <p lang="en" className="text-slate-600 italic">
            {sentence.ipa}
          </p>
        )}
        {shown.meaning && <PhraseLine {...sentenceMeaning(sentence)} className="text-slate-700" />}
        {/* Its room is there from the start, so that the button below stays under the finger. */}
        <div className="mb-auto flex h-14 items-center justify-center">
          <PronunciationScoreRing size="small" score={reading.score} />
        </div>

        {/* Near the thumb, whatever the sentence's length. */}
        <div className="sticky bottom-0 -my-3 grid grid-cols-[1fr_auto_1fr] items-center gap-2 bg-white py-3">
          <div className="text-left">
            <PreviousButton texts="speaking" steps={steps} />
          </div>
          <RecordButton
            size="medium"
            isListening={reading.isListening}
            isAnalyzing={reading.isAnalyzing}
            disabled={playback.isPlaying}
            onToggle={reading.toggleRecording}
          />
          <div className="text-right">
            <NextButton texts="speaking" steps={steps} mayGoOn={reading.isDone} />
          </div>
        </div>
      </section>

      <section className="space-y-2 rounded-2xl bg-white p-4 shadow-sm max-lg:order-first">
        <PlayerBar {...playback.bar} />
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
              current: steps.position + 1,
              total: sentences.length,
            })}
          </Button>
          <Button
            look="quiet"
            className="text-sm"
            title={t(
              areWordsHidden
                ? 'standardPages:speaking.showMasked'
                : 'standardPages:speaking.hideMasked',
            )}
            onClick={() => hideWords(!areWordsHidden)}
          >
            {t(areWordsHidden ? 'standardPages:speaking.show' : 'standardPages:speaking.hide')}
          </Button>
        </div>
      </section>
    </SentenceFrame>
  )
}
