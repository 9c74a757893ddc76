import { Check, CircleQuestionMark, Volume2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/ui/Button'
import type { MemoryCard } from './rules'

interface CardProps {
  card: MemoryCard
  /** Screen readers read this label while the card is face down. */
  faceDownLabel: string
  isFaceUp: boolean
  isMatched: boolean
  onPress: () => void
  onListen: () => void
}

const sideClass =
  'flex size-full flex-col items-center justify-center rounded-2xl border-2 [grid-area:1/1] backface-hidden'

export function Card({ card, faceDownLabel, isFaceUp, isMatched, onPress, onListen }: CardProps) {
  const { t } = useTranslation()
  const { vocab } = card
  const isWord = card.type === 'word'
  const content = isWord ? `${vocab.word}, ${vocab.word_vn}` : vocab.image
  return (
    <div
      className={`relative grid aspect-square w-full self-stretch transition perspective-distant low:aspect-6/5 sideways:aspect-square ${isMatched ? 'scale-95 opacity-75' : ''}`}
    >
      <button
        type="button"
        lang={isFaceUp && isWord ? 'en' : undefined}
        aria-label={isFaceUp ? content : faceDownLabel}
        onClick={onPress}
        className="absolute inset-0 rounded-2xl"
      />
      <div
        aria-hidden
        className={`pointer-events-none relative grid transition-transform duration-500 transform-3d ${isFaceUp ? 'rotate-y-180' : ''}`}
      >
        <div className={`${sideClass} border-brand-deep bg-brand text-ink`}>
          <CircleQuestionMark className="size-10 animate-pulse" />
        </div>
        <div className={`${sideClass} rotate-y-180 border-line bg-white`}>
          {isWord ? (
            <>
              <span lang="en" className="text-lg font-bold sm:text-2xl">
                {vocab.word}
              </span>
              <span lang="vi" className="pb-7 text-sm text-slate-700">
                {vocab.word_vn}
              </span>
            </>
          ) : (
            <span className="text-5xl sm:text-6xl">{vocab.image}</span>
          )}
        </div>
      </div>
      {isFaceUp && isWord && (
        <IconButton
          icon={Volume2}
          label={`${t('common:player.play')}: ${vocab.word}`}
          onClick={onListen}
          className="animate-appear absolute bottom-1 left-1/2 -translate-x-1/2"
        />
      )}
      {isMatched && (
        <span className="absolute top-1.5 right-1.5 rounded-full bg-green-700 p-0.5 text-white">
          <Check aria-hidden className="size-4" />
        </span>
      )}
    </div>
  )
}
