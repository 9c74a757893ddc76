import { Check, RefreshCw, RotateCcw, Volume2 } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { storageUrl } from '@/api/media'
import { useTranslation } from '@/i18n'
import { failureMessage } from '@/session/failure'
import { useAction, useStableCallback } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { toSpliced } from '@/ui/toSpliced'
import { AnswerButton } from '../AnswerButton'
import { useItemPlayer } from '../audio/itemPlayer'
import { useCardState } from '../cards'
import { useNextPictures } from '../nextPictures'
import { PronunciationScoreRing } from '../speech/PronunciationScoreRing'
import { RecordButton } from '../speech/RecordButton'
import { useSpeechRecorder } from '../speech/recorder'
import { CardLayout, TurningCard } from '../TurningCard'
import { type CardSide, CardSideView } from './CardSide'

export interface SessionCard {
  /** The text that the learner hears and repeats. */
  text: string
  /** Path of the recording. Without a recording, the browser reads the text aloud. */
  audio?: string | null
  front: CardSide
  back: CardSide
}

interface Props<Card extends SessionCard> {
  /** Must not be empty. To start a new session, change the component's `key`. */
  cards: Card[]
  /** Renders the header. The argument has the properties that `LearningHeader` needs to show the progress. */
  header: (progress: {
    showProgressBar: true
    currentIndex: number
    totalItems: number
  }) => ReactNode
  answerLabels: { forgotten: string; remembered: string }
  /** Saves an answer. If the promise rejects, a toast says why, and the card stays and can be answered again. */
  onAnswer: (card: Card, isRemembered: boolean) => Promise<unknown> | void
  onEnd: () => void
  /** Lets the learner record the card's text and shows a pronunciation score. */
  speech?: {
    recordingTimeout: number
    /** Highlights recognised words on the front of the card. */
    marksWords?: boolean
    onComplete?: () => void
    onScoreUpdate?: (score: number) => void
  }
  /** Extra buttons on the card. */
  actions?: (card: Card) => ReactNode
  /** Shows a forgotten card again after about this many cards, until the learner remembers it. */
  repeatAfter?: number
}

const delayBeforeSound = 500

const scoreLabels = {
  title: 'review:vocabularyReview.pronunciationScore',
  excellent: 'review:vocabularyReview.excellent',
  good: 'review:vocabularyReview.good',
  needsImprovement: 'review:vocabularyReview.needsImprovement',
}

/** Shows cards one after another. The learner turns each card and answers whether they remembered it. */
export function CardSession<Card extends SessionCard>({
  cards,
  header,
  answerLabels,
  onAnswer,
  onEnd,
  speech,
  actions,
  repeatAfter,
}: Props<Card>) {
  const { t } = useTranslation()
  const [queue, setQueue] = useState(cards)
  const cardState = useCardState({
    onLeave: () => recorder.reset(),
    onTurn: () => recorder.reset(),
  })
  const { index, isTurned, isMoving } = cardState
  const card = queue[index]!
  const nextCard = queue[index + 1]
  useNextPictures(
    [nextCard?.front.image, nextCard?.back.image].map((path) => path && storageUrl(path)),
  )

  const recorder = useSpeechRecorder({ expectedText: card.text, ...speech })
  const player = useItemPlayer({ speechRate: 0.8 })
  const playCard = useStableCallback((pause?: number) => {
    void player.play(card.audio, card.text, { pause })
  })
  useEffect(() => playCard(delayBeforeSound), [index, playCard])

  const [saveAnswer, isSavingAnswer] = useAction(async (isRemembered: boolean) => {
    try {
      await onAnswer(card, isRemembered)
    } catch (failure) {
      return toast.error(failureMessage(failure))
    }
    const isRepeated = !isRemembered && repeatAfter !== undefined
    if (isRepeated) setQueue((old) => toSpliced(old, index + repeatAfter, 0, card))
    if (isRepeated || queue[index + 1]) cardState.moveTo(index + 1)
    else onEnd()
  })
  const isAnswerDisabled = isSavingAnswer || isMoving

  return (
    <>
      {header({ showProgressBar: true, currentIndex: index, totalItems: queue.length })}
      <CardLayout
        className="max-w-md"
        card={
          <div className="flex max-h-130 min-h-fit grow flex-col">
            <TurningCard
              cardState={cardState}
              visibleTitle={card[isTurned ? 'back' : 'front'].title}
              isBusy={isSavingAnswer}
              front={
                <CardSideView
                  side={card.front}
                  recognizedWords={
                    speech?.marksWords
                      ? [...recorder.correctWords, ...recorder.recognizedWords]
                      : undefined
                  }
                />
              }
              back={<CardSideView side={card.back} titleClass="text-green-800" />}
              actions={actions && <div key={index}>{actions(card)}</div>}
            />
          </div>
        }
      >
        {speech && (
          // The minimum height keeps the buttons in place when the score appears. Small phones have no room for that, so
          // the score appears on the card there: beside the buttons in the upper corner, or at the lower edge if there are
          // no buttons.
          <div
            className={`flex min-h-12 self-center ${actions ? 'low:absolute low:top-6 low:left-7' : 'low:relative low:-mt-17 low:mb-2 sideways:my-0'} sideways:static`}
          >
            <PronunciationScoreRing
              size="small"
              score={recorder.pronunciationScore}
              labels={scoreLabels}
            />
          </div>
        )}
        <div className="flex items-center justify-center gap-6">
          {speech && (
            <RecordButton
              size="medium"
              isStarting={recorder.isStarting}
              isListening={recorder.isRecording}
              isAnalyzing={recorder.isTranscribing}
              score={recorder.pronunciationScore}
              disabled={player.isPlaying || isMoving}
              onToggle={() =>
                void (recorder.isRecording ? recorder.stopRecording() : recorder.startRecording())
              }
            />
          )}
          <IconButton
            icon={Volume2}
            label={t('review:vocabularyReview.playAudio')}
            className="size-14 border border-line bg-white"
            iconClass="size-6"
            onClick={() => playCard()}
          />
          <IconButton
            icon={RefreshCw}
            label={t(`review:vocabularyReview.${isTurned ? 'hideMeaning' : 'showMeaning'}`)}
            className="size-14 border border-line bg-white"
            iconClass="size-6"
            onClick={cardState.turn}
          />
        </div>
        <div className="grid grid-cols-2 gap-3">
          <AnswerButton
            icon={RotateCcw}
            isDisabled={isAnswerDisabled}
            onClick={() => void saveAnswer(false)}
          >
            {answerLabels.forgotten}
          </AnswerButton>
          <AnswerButton
            icon={Check}
            isDisabled={isAnswerDisabled}
            onClick={() => void saveAnswer(true)}
          >
            {answerLabels.remembered}
          </AnswerButton>
        </div>
      </CardLayout>
    </>
  )
}
