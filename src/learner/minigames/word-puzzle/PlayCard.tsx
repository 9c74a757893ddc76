import { Lightbulb, Shuffle } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { ResponsiveText } from '../parts'
import { type PuzzleGame, canShowHint, hintCount, canMoveLetters } from './rules'

interface PlayCardProps {
  game: PuzzleGame
  onPlace: (index: number) => void
  onTakeBack: (index: number) => void
  onHint: () => void
  onShuffle: () => void
}

const tileClass = 'size-11 rounded-xl border-2 text-xl font-bold sm:size-12'

export function PlayCard({ game, onPlace, onTakeBack, onHint, onShuffle }: PlayCardProps) {
  const { t } = useTranslation()
  const { puzzle, pool, answer } = game
  const isActive = canMoveLetters(game)
  // A placed letter loses its button, so the next letter receives the focus. If no button is left, the row receives the
  // focus and passes it to the first letter of the next round.
  const poolRow = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const row = poolRow.current!
    if (isActive && document.activeElement === row) row.querySelector('button')?.focus()
  }, [isActive])
  const placeLetter = (button: HTMLButtonElement, poolIndex: number) => {
    const row = poolRow.current!
    const buttons = [...row.querySelectorAll('button')]
    const index = buttons.indexOf(button)
    // Safari doesn't focus pressed buttons. There, the next letter would show a focus ring after each press.
    if (document.activeElement === button) (buttons[index + 1] ?? buttons[index - 1] ?? row).focus()
    onPlace(poolIndex)
  }
  const placedLetters = answer.map((poolIndex) => pool[poolIndex])
  const hintsLeft = `(${hintCount - game.hintsUsed})`
  const hintLabel = `${t('minigames:games.wordPuzzle.hint')} ${hintsLeft}`
  return (
    <section className="space-y-4 rounded-2xl bg-white p-4 text-center shadow-sm sm:p-6 low:space-y-2 low:px-3 low:py-2 sideways:columns-2">
      {/* Hidden for a moment after each answer, because `StatusPanel` shows the result in the same place. */}
      <div className={game.status === 'playing' ? '' : 'invisible'}>
        <p aria-hidden className="text-6xl low:text-4xl">
          {puzzle.emoji}
        </p>
        <h2 aria-live="polite" className="mt-2 text-lg font-semibold low:mt-0">
          {t(`minigames:games.wordPuzzle.meanings.${puzzle.key}Meaning`)}
        </h2>
        <p className="text-sm text-slate-600">
          {t('minigames:games.wordPuzzle.arrangeLettersToEnglish')}
        </p>
      </div>
      {game.isHintShown && (
        <p className="rounded-xl border border-yellow-300 bg-yellow-50 p-3 text-yellow-950 low:py-1">
          {t('minigames:common.hint')}: {t(`minigames:games.wordPuzzle.hints.${puzzle.key}Hint`)}
        </p>
      )}
      {/* The keys are indexes, so that the focus stays in place when the letters move. */}
      <div className="sideways:break-before-column">
        <p className="mb-2 text-sm low:mb-1">{t('minigames:games.wordPuzzle.yourAnswer')}:</p>
        <div lang="en" className="flex flex-wrap justify-center gap-2">
          {Array.from(puzzle.word, (_, i) => (
            <button
              key={i}
              type="button"
              aria-label={placedLetters[i] ?? '_'}
              aria-disabled={!isActive || !placedLetters[i]}
              onClick={() => isActive && placedLetters[i] && onTakeBack(i)}
              className={`${tileClass} ${placedLetters[i] ? 'border-blue-700 bg-blue-50 text-blue-900' : 'border-dashed border-slate-400'}`}
            >
              {placedLetters[i]}
            </button>
          ))}
        </div>
      </div>
      <div>
        <p className="mb-2 text-sm low:mb-1">{t('minigames:games.wordPuzzle.selectLetters')}:</p>
        <div
          ref={poolRow}
          data-fast-presses="all"
          tabIndex={-1}
          lang="en"
          className="flex flex-wrap justify-center gap-2"
        >
          {pool.map((letter, i) =>
            answer.includes(i) ? (
              // oxlint-disable-next-line react/no-array-index-key -- each letter keeps its place
              <span key={i} className={`${tileClass} border-transparent`} />
            ) : (
              <button
                // oxlint-disable-next-line react/no-array-index-key -- each letter keeps its place
                key={i}
                type="button"
                aria-disabled={!isActive}
                onClick={({ currentTarget }) => isActive && placeLetter(currentTarget, i)}
                className={`${tileClass} border-brand-deep bg-brand text-ink hover:bg-brand-deep aria-disabled:opacity-55`}
              >
                {letter}
              </button>
            ),
          )}
        </div>
      </div>
      <div className="flex justify-center gap-3">
        <Button
          look="secondary"
          aria-label={hintLabel}
          disabled={!canShowHint(game)}
          onClick={onHint}
        >
          <Lightbulb aria-hidden className="size-5" />
          <ResponsiveText full={hintLabel} short={hintsLeft} />
        </Button>
        <Button
          look="secondary"
          aria-label={t('minigames:games.wordPuzzle.shuffle')}
          disabled={!isActive}
          onClick={onShuffle}
        >
          <ResponsiveText
            full={
              <span className="flex gap-2">
                <Shuffle aria-hidden className="size-5" /> {t('minigames:games.wordPuzzle.shuffle')}
              </span>
            }
            short={t('minigames:games.wordPuzzle.shuffleShort')}
          />
        </Button>
      </div>
    </section>
  )
}
