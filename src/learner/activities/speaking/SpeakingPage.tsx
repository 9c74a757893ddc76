import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useSentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { maskWord, sentenceMeaning, sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { useSpeechRecognition } from '@/learner/activity-kit/speech/recognition'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import { Button } from '@/ui/Button'
import { PlayerBar } from '@/ui/PlayerBar'
import { KeyList, SentenceFrame, type ShownTexts, useShownTexts } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { useSentencePlayback } from '../sentencePlayback'

const untilNext = 2000

function SpeakingPage() {
  const { t } = useTranslation()
  const { speakingId = '' } = useParams()
  const shown = useShownTexts()
  const [areWordsHidden, setWordsHidden] = useState(false)
  const texts = {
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
  const playback = useSentencePlayback(steps)
  const [isListOpen, setListOpen] = useState(false)
  const { sentence, visit } = steps
  const words = sentenceText(sentence).split(' ')

  // What was heard belongs to one visit of a sentence.
  const [heard, setHeard] = useState({ visit, words: new Set<string>() })
  const isRevealed = (word: string, among: Set<string>) => {
    const form = normalizeSpokenWord(word)
    return form === '' || among.has(form)
  }
  const heardNow = heard.visit === visit ? heard.words : new Set<string>()
  const isDone = heardNow.size > 0 && words.every((word) => isRevealed(word, heardNow))

  const recogniser = useSpeechRecognition({
    expectedText: sentenceText(sentence),
    preferredService: 'local',
    autoComplete: false,
    onRecognitionResult({ correctWords }) {
      const known = new Set([...heardNow, ...correctWords])
      setHeard({ visit, words: known })
      if (known.size && words.every((word) => isRevealed(word, known))) steps.markDone(untilNext)
    },
  })
  const { isListening, stopListening, resetRecognition } = recogniser

  // A take of the sentence before would be heard as this one's.
  useEffect(() => resetRecognition(), [visit, resetRecognition])
  useEffect(() => {
    if (playback.isPlaying && isListening) stopListening()
  }, [playback.isPlaying, isListening, stopListening])

  const toggleRecording = () => {
    if (isListening) return stopListening()
    playback.stop()
    void recogniser.startListening()
  }
  useShortcuts({
    'Ctrl+Space': playback.toggle,
    'Ctrl+ArrowLeft': steps.previous,
    'Ctrl+ArrowRight': steps.next,
    Enter: toggleRecording,
    'Ctrl+Enter': toggleRecording,
  })

  const keys = ['PlayPause', 'Record', 'Next', 'Previous', 'EnterRecord']
  const nextTitle = t('standardPages:speaking.nextShortcut')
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
      <section className="space-y-4 rounded-2xl bg-white p-5 text-center shadow-sm">
        <p className="text-2xl leading-relaxed font-medium">
          {words.map((word, place) => {
            const isSaid = isRevealed(word, heardNow) && heardNow.size > 0
            return (
              // oxlint-disable-next-line react/no-array-index-key -- a word is its place in the sentence
              <span key={place} className={isSaid ? 'font-bold text-green-700' : ''}>
                {areWordsHidden && !isSaid ? maskWord(word) : word}{' '}
              </span>
            )
          })}
        </p>
        {shown.ipa && sentence.ipa && <p className="text-slate-600 italic">{sentence.ipa}</p>}
        {shown.meaning && <p className="text-slate-700">{sentenceMeaning(sentence)}</p>}
        <PronunciationScoreRing size="small" score={recogniser.pronunciationScore} />

        <div className="flex items-center justify-between gap-2">
          <Button
            look="secondary"
            className="text-sm"
            title={t('standardPages:speaking.previousShortcut')}
            disabled={steps.isFirst}
            onClick={steps.previous}
          >
            {t('standardPages:speaking.previous')}
          </Button>
          <RecordButton
            size="medium"
            isListening={isListening}
            isAnalyzing={recogniser.isAnalyzing}
            disabled={playback.isPlaying}
            onToggle={toggleRecording}
          />
          {isDone ? (
            <Button className="text-sm" title={nextTitle} onClick={steps.goOn}>
              {t(
                steps.isLast
                  ? 'standardPages:speaking.complete'
                  : 'standardPages:speaking.nextSentence',
              )}
            </Button>
          ) : (
            <Button
              look="secondary"
              className="text-sm"
              title={nextTitle}
              disabled={steps.isLast}
              onClick={steps.next}
            >
              {t('standardPages:speaking.next')}
            </Button>
          )}
        </div>
      </section>

      <section className="space-y-2 rounded-2xl bg-white p-4 shadow-sm">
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
