import { Square, SquareCheck } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { TargetWord } from './grids'

interface WordsToFindProps {
  targets: TargetWord[]
  foundWords: string[]
  hintedWord: TargetWord | undefined
}

/** Lists the words of the level: in a horizontally scrolling row on narrow screens, else in a column. */
export function WordsToFind({ targets, foundWords, hintedWord }: WordsToFindProps) {
  const { t } = useTranslation()
  const texts = 'minigames:games.wordSwipe'
  return (
    <section className="min-w-0 rounded-2xl bg-white p-4 shadow-sm low:p-3">
      <h2 className="mb-2 font-semibold">
        {t(`${texts}.wordsToFind`)} ({foundWords.length}/{targets.length})
      </h2>
      <ul
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- keyboard users need the focus to scroll
        tabIndex={0}
        aria-label={t(`${texts}.wordsToFind`)}
        className="horizontal-scroll flex gap-2 overflow-x-auto [scrollbar-width:none] lg:max-h-96 lg:flex-col lg:overflow-y-auto sideways:max-h-56 sideways:flex-col"
      >
        {targets.map((target) => {
          const { word, points, hintKey } = target
          const isFound = foundWords.includes(word)
          const Checkbox = isFound ? SquareCheck : Square
          return (
            <li
              key={word}
              className={`shrink-0 rounded-xl px-3 py-2 text-sm ${isFound ? 'bg-green-100 text-green-900' : 'bg-slate-100'}`}
            >
              <span className="flex items-center gap-2">
                <Checkbox aria-hidden className="size-4 shrink-0" />
                {isFound ? <s lang="en">{word}</s> : '?'.repeat(word.length)}
                <span className="ml-auto text-xs">+{points}</span>
                {target === hintedWord && <span className="lg:hidden">💡</span>}
              </span>
              {target === hintedWord && (
                <span className="hidden text-xs lg:block">💡 {t(`${texts}.hints.${hintKey}`)}</span>
              )}
            </li>
          )
        })}
      </ul>
      <p className="mt-1 text-center text-xs text-slate-600 lg:hidden sideways:hidden">
        {t(`${texts}.swipeToSeeMore`)}
      </p>
    </section>
  )
}
