import { Check, RotateCcw, Volume2 } from 'lucide-react'
import { useEffect } from 'react'
import { storageUrl } from '@/api/media'
import { useTranslation } from '@/i18n'
import { AnswerButton } from '@/learner/activity-kit/AnswerButton'
import { FavoriteButton } from '@/learner/activity-kit/FavoriteButton'
import { useNextPictures } from '@/learner/activity-kit/nextPictures'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { Picture } from '@/learner/activity-kit/Picture'
import type { StudiedItem } from '@/offline/lessonProgress'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { PronunciationScoreRing } from '@/learner/activity-kit/speech/PronunciationScoreRing'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { CardLayout, TurningCard, cardPictureClass } from '@/learner/activity-kit/TurningCard'
import { IconButton } from '@/ui/Button'
import type { Card } from './cards'
import { useFlashcardDeck } from './useFlashcardDeck'

interface DeckKind {
  name: 'vocabulary' | 'sentence'
  titleClass: string
  /** Enables the keyboard shortcuts and marks the button of the last answer. */
  hasShortcuts: boolean
}

export const deckKinds: Record<DeckKind['name'], DeckKind> = {
  vocabulary: {
    name: 'vocabulary',
    titleClass: 'text-4xl capitalize',
    hasShortcuts: false,
  },
  sentence: {
    name: 'sentence',
    titleClass: 'text-2xl',
    hasShortcuts: true,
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
  const deck = useFlashcardDeck(cards, onUpdateProgress)
  const { card, cardState, recorder, sound } = deck
  const { index, isTurned } = cardState
  useEffect(() => onIndexChange(index), [index, onIndexChange])
  const nextImage = cards[index + 1]?.image
  useNextPictures([nextImage && storageUrl(nextImage)])

  const shortcuts = {
    Space: deck.turn,
    Enter: deck.turn,
    ArrowLeft: deck.previous,
    ArrowRight: deck.next,
    1: () => deck.answer('unknown'),
    2: () => deck.answer('known'),
  }
  useShortcuts(kind.hasShortcuts ? shortcuts : {})

  const getAnswerButtonProps = (status: StudiedItem['status']) => ({
    isDisabled: deck.areButtonsDisabled,
    isChosen: kind.hasShortcuts ? deck.status === status : undefined,
    onClick: () => deck.answer(status),
  })

  return (
    <CardLayout
      className="max-w-xl"
      card={
        <TurningCard
          cardState={{ ...cardState, turn: deck.turn }}
          visibleTitle={card[isTurned ? 'back' : 'front'].title}
          isBusy={deck.isAnswering}
          front={<CardFace card={card} side="front" titleClass={kind.titleClass} />}
          back={<CardFace card={card} side="back" titleClass="text-2xl text-green-800" />}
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
      }
    >
      <div className="flex min-h-16 items-center justify-center gap-4">
        <RecordButton
          size="medium"
          isStarting={recorder.isStarting}
          // For sentences, the button keeps its recording style until the recording is scored.
          isListening={
            recorder.isRecording || (kind.name === 'sentence' && recorder.isTranscribing)
          }
          isAnalyzing={recorder.isTranscribing}
          disabled={deck.areButtonsDisabled}
          onToggle={() =>
            void (recorder.isRecording ? recorder.stopRecording() : recorder.startRecording())
          }
        />
        <PronunciationScoreRing size="small" score={recorder.pronunciationScore} />
      </div>
      <div className="grid grid-cols-2 gap-3">
        <AnswerButton {...getAnswerButtonProps('unknown')} icon={RotateCcw}>
          {t('standardPages:flashcard.reviewAgain')}
        </AnswerButton>
        <AnswerButton {...getAnswerButtonProps('known')} icon={Check}>
          {t('standardPages:flashcard.alreadyKnown')}
        </AnswerButton>
      </div>
    </CardLayout>
  )
}

const fallbackPictures = { front: '/images/buffalo-01-13.png', back: '/images/buffalo-01-01.png' }

function CardFace(props: { card: Card; side: 'front' | 'back'; titleClass: string }) {
  const { card, side, titleClass } = props
  const { title, details, example } = card[side]
  return (
    <>
      <PhraseLine {...title} className={`font-bold wrap-anywhere ${titleClass}`} />
      {details.filter(Boolean).map((detail) => (
        <p key={detail} lang="en" className="text-slate-600">
          {detail}
        </p>
      ))}
      <Picture
        path={card.image}
        fallback={fallbackPictures[side]}
        alt=""
        className={cardPictureClass}
      />
      {example && <PhraseLine {...example} className="wrap-anywhere text-slate-700 italic" />}
    </>
  )
}
