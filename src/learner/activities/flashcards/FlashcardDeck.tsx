import { Check, Heart, type LucideIcon, RotateCcw, Volume2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Picture } from '@/learner/activity-kit/Picture'
import {
  type StudiedItem,
  addFavoriteSentence,
  addFavoriteVocabulary,
  removeFavoriteSentence,
  removeFavoriteVocabulary,
} from '@/learner/activity-kit/service'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { TurningCard } from '@/learner/activity-kit/TurningCard'
import { useAction } from '@/ui/action'
import { IconButton, buttonClass } from '@/ui/Button'
import type { Card } from './cards'
import { useDeck } from './useDeck'

interface DeckKind {
  addFavorite: (id: number) => Promise<unknown>
  removeFavorite: (id: number) => Promise<unknown>
  favoriteLog: string
  titleClass: string
  /** Whether keys answer and move, also back, and the buttons show what was answered. */
  isFree: boolean
}

export const deckKinds: Record<'vocabulary' | 'sentence', DeckKind> = {
  vocabulary: {
    addFavorite: addFavoriteVocabulary,
    removeFavorite: removeFavoriteVocabulary,
    favoriteLog: 'Error toggling favorite status:',
    titleClass: 'text-4xl capitalize',
    isFree: false,
  },
  sentence: {
    addFavorite: (id) => addFavoriteSentence(id),
    removeFavorite: removeFavoriteSentence,
    favoriteLog: 'Error toggling favorite:',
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

  const answerButton = (status: StudiedItem['status'], text: string, Icon: LucideIcon) => (
    <button
      type="button"
      // Truly disabled, it would lose the focus at each card.
      aria-disabled={deck.isClosed}
      aria-pressed={kind.isFree ? deck.status === status : undefined}
      className={buttonClass(
        kind.isFree && deck.status === status ? 'primary' : 'secondary',
        'min-h-12 aria-disabled:cursor-not-allowed aria-disabled:opacity-55',
      )}
      onClick={() => {
        if (!deck.isClosed) deck.answer(status)
      }}
    >
      <Icon aria-hidden className="size-5" />
      {t(`standardPages:flashcard.${text}`)}
    </button>
  )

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
            <FavoriteButton key={index} card={card} kind={kind} />
          </>
        }
      />
      <div className="flex min-h-16 items-center justify-center gap-4">
        <RecordButton
          size="medium"
          isListening={recorder.isRecording}
          isAnalyzing={recorder.isTranscribing}
          disabled={deck.isClosed}
          onToggle={() =>
            void (recorder.isRecording ? recorder.stopRecording() : recorder.startRecording())
          }
        />
        <PronunciationScoreRing size="small" score={recorder.pronunciationScore} />
      </div>
      <div className="grid grid-cols-2 gap-3">
        {answerButton('unknown', 'reviewAgain', RotateCcw)}
        {answerButton('known', 'alreadyKnown', Check)}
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
      <p className={`font-bold wrap-anywhere ${titleClass}`}>{title}</p>
      {lines.filter(Boolean).map((line) => (
        <p key={line} className="text-slate-600">
          {line}
        </p>
      ))}
      <Picture
        path={card.image}
        fallback={fallbacks[side]}
        alt=""
        className="h-36 max-w-full rounded-xl object-contain"
      />
      {example && <p className="text-slate-700 italic">{example}</p>}
    </>
  )
}

function FavoriteButton({ card, kind }: { card: Card; kind: DeckKind }) {
  const { t } = useTranslation()
  const [isFavorite, setFavorite] = useState(card.isFavorite)
  const [toggle, isUpdating] = useAction(async () => {
    try {
      await (isFavorite ? kind.removeFavorite(card.id) : kind.addFavorite(card.id))
      setFavorite(!isFavorite)
    } catch (error) {
      console.error(kind.favoriteLog, error)
    }
  })
  return (
    <IconButton
      icon={Heart}
      label={t(`standardPages:flashcard.${isFavorite ? 'removeFavorite' : 'addFavorite'}`)}
      iconClass={isFavorite ? 'size-5 fill-red-600 text-red-600' : 'size-5'}
      disabled={isUpdating}
      onClick={toggle}
    />
  )
}
