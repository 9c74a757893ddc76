import { useTranslation } from '@/i18n'
import { isVocabulary, getTimeLimit } from './rules'
import type { TypeInfinityWord } from './types'
import type { TypingGame } from './useTypingGame'

function getLetterClass(letter: string, typed: string | undefined, isNext: boolean) {
  if (isNext) return 'animate-pulse text-green-300'
  if (typed === undefined) return 'text-slate-400'
  return typed.toLowerCase() === letter.toLowerCase()
    ? 'text-sky-300 underline'
    : 'text-red-400 underline'
}

export const wordElementId = 'word-to-type'

/** Shows the word to type, and colours each typed letter by whether it is correct. */
export function WordField({ game, word }: { game: TypingGame; word: TypeInfinityWord }) {
  const { t } = useTranslation()
  const texts = 'minigames:games.typeInfinity.game.field'
  const { typed, wordTimeLeft, settings } = game
  const timeLimit = getTimeLimit(word, settings)
  const isTimeShort = wordTimeLeft <= 5
  const meaning = isVocabulary(word) ? word.translation?.word : word.translation?.name
  return (
    <section className="relative m-auto w-full max-w-3xl overflow-hidden rounded-3xl bg-slate-800 p-3 text-center select-none sm:p-6 sideways:px-3 sideways:py-2">
      <Bar progress={typed.length / word.text.length} className="top-0 bg-sky-400" />
      <Bar
        progress={(timeLimit - wordTimeLeft) / timeLimit}
        className={`top-1 ${isTimeShort ? 'animate-pulse bg-red-500' : 'bg-slate-500'}`}
      />
      <p className="flex flex-wrap justify-between gap-2 text-sm text-slate-300">
        <span>
          {t(`${texts}.${isVocabulary(word) ? 'vocabulary' : 'sentence'}`)} -{' '}
          <span lang="en">{settings.difficulty}</span>
        </span>
        <span className={isTimeShort ? 'animate-pulse font-bold text-red-400' : ''}>
          {wordTimeLeft}s
        </span>
        <span>{t(`${texts}.points`, { points: word.points })}</span>
      </p>
      {/* Screen readers read each new word here, while the focus stays in the input field. */}
      <p id={wordElementId} lang="en" role="status" className="sr-only">
        {word.text}
      </p>
      <p
        aria-hidden
        className="my-2 font-mono text-2xl font-bold wrap-anywhere whitespace-pre-wrap sm:my-4 sm:text-4xl sideways:my-1 sideways:text-2xl"
      >
        {Array.from(word.text, (letter, i) => {
          const isNext = i === typed.length
          return (
            // oxlint-disable-next-line react/no-array-index-key -- the letters never change their order
            <span key={i} className={getLetterClass(letter, typed[i], isNext)}>
              {isNext && letter === ' ' ? '_' : letter}
            </span>
          )
        })}
      </p>
      {meaning && <p className="text-slate-200">{meaning}</p>}
      <p className="mt-2 text-xs text-slate-300">
        {t(`${texts}.progress`, { current: typed.length, total: word.text.length })}
      </p>
    </section>
  )
}

const Bar = ({ progress, className }: { progress: number; className: string }) => (
  <span
    aria-hidden
    className={`absolute left-0 h-1 transition-[width] ${className}`}
    style={{ width: `${Math.min(1, progress) * 100}%` }}
  />
)
