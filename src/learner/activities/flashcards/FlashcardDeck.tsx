import { Check, RotateCcw, Volume2 } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { AnswerButton } from '@/learner/activity-kit/AnswerButton'
import { FavoriteButton } from '@/learner/activity-kit/FavoriteButton'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { Picture } from '@/learner/activity-kit/Picture'
import type { StudiedItem } from '@/offline/lessonProgress'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { TurningCard, cardPicture } from '@/learner/activity-kit/TurningCard'
import { IconButton } from '@/ui/Button'
import type { Card } from './cards'
import { useDeck } from './useDeck'

interface DeckKind {
  name: 'vocabulary' | 'sentence'
  titleClass: string
  /** Whether keys answer and move, also back, and the buttons show what was answered. */
  isFree: boolean
}

export const deckKinds: Record<DeckKind['name'], DeckKind> = {
  vocabulary: {
    name: 'vocabulary',
    titleClass: 'text-4xl capitalize',
    isFree: false,
  },
  sentence: {
    name: 'sentence',
    titleClass: 'text-2xl',
    isFree: true,
  },
}

interface Props {
  cards: Card[]
  kind: DeckKind
  onUpdateProgress: (id: number, status: StudiedItem['status']) => void
  onIndexChange: (index: number) => void
}

export function FlashcardDeck({ cards, kind, onUpdateProgress, onIndexChange }: Props) {
  const { t } = useTranslation()
  const deck = useDeck(cards, onUpdateProgress)
  const { card, place, recorder, sound } = deck
  const { index, isTurned } = place
  useEffect(() => onIndexChange(index), [index, onIndexChange])

  const keys = {
    Space: deck.turn,
    Enter: deck.turn,
    ArrowLeft: deck.previous,
    ArrowRight: deck.next,
    1: () => deck.answer('unknown'),
    2: () => deck.answer('known'),
  }
  useShortcuts(kind.isFree ? keys : {})

  const answerButton = (status: StudiedItem['status']) => ({
    isClosed: deck.isClosed,
    isChosen: kind.isFree ? deck.status === status : undefined,
    onClick: () => deck.answer(status),
  })

  return (
    <div className="mx-auto flex w-full max-w-xl grow flex-col gap-4 p-4">
      <TurningCard
        cards={{ ...place, turn: deck.turn }}
        label={card[isTurned ? 'back' : 'front'].title}
        isBusy={deck.isAnswering}
        front={<Face card={card} side="front" titleClass={kind.titleClass} />}
        back={<Face card={card} side="back" titleClass="text-2xl text-green-800" />}
        actions={
          <>
            <IconButton
              icon={Volume2}
              label={t('standardPages:flashcard.playAudio')}
              onClick={sound.play}
            />
            <FavoriteButton key={index} kind={kind.name} {...card} />
          </>
        }
      />
      <div className="flex min-h-16 items-center justify-center gap-4">
        <RecordButton
          size="medium"
          // A sentence's button keeps its look until the take is scored.
          isListening={
            recorder.isRecording || (kind.name === 'sentence' && recorder.isTranscribing)
          }
          isAnalyzing={recorder.isTranscribing}
          disabled={deck.isClosed}
          onToggle={() =>
            void (recorder.isRecording ? recorder.stopRecording() : recorder.startRecording())
          }
        />
        <PronunciationScoreRing size="small" score={recorder.pronunciationScore} />
      </div>
      <div className="grid grid-cols-2 gap-3">
        <AnswerButton {...answerButton('unknown')} icon={RotateCcw}>
          {t('standardPages:flashcard.reviewAgain')}
        </AnswerButton>
        <AnswerButton {...answerButton('known')} icon={Check}>
          {t('standardPages:flashcard.alreadyKnown')}
        </AnswerButton>
      </div>
    </div>
  )
}

const fallbacks = { front: '/images/buffalo-01-13.png', back: '/images/buffalo-01-01.png' }

function Face(props: { card: Card; side: 'front' | 'back'; titleClass: string }) {
  const { card, side, titleClass } = props
  const { title, lines, example } = card[side]
  return (
    <>
      <PhraseLine {...title} className={`font-bold wrap-anywhere ${titleClass}`} />
      {lines.filter(Boolean).map((line) => (
        <p key={line} lang="en" className="text-slate-600">
          {line}
        </p>
      ))}
      <Picture path={card.image} fallback={fallbacks[side]} alt="" className={cardPicture} />
      {example && <PhraseLine {...example} className="wrap-anywhere text-slate-700 italic" />}
    </>
  )
}
