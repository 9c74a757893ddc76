import { useTranslation } from '@/i18n'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import type { TaskProgress } from './types'
import { heroText } from '../SentenceFrame'

interface Props {
  progress: TaskProgress
  text: string
  /** Forms of the words heard so far. */
  heard: ReadonlySet<string>
  isHintOn: boolean
  /** Gets the word as the dictionary has it: «tea» for «Tea.» */
  onLookUp: (word: string) => void
}

/** The words to say: some may be hidden until they are heard, and every visible one can be looked up. */
export function SpokenSentence({ progress, text, heard, isHintOn, onLookUp }: Props) {
  const { t } = useTranslation()
  const { type, blank_order } = progress
  if (type === 'fill' && !blank_order)
    return (
      <p lang="en" className={heroText}>
        {text}
      </p>
    )

  const blanks = new Set(blank_order?.split(',').map((place) => Number.parseInt(place, 10)))
  const isBlank = (place: number) =>
    type === 'speak_hidden' || (type === 'fill' && blanks.has(place))

  return (
    <p lang="en" className={`flex flex-wrap justify-center gap-x-2 gap-y-1 ${heroText}`}>
      {text
        .split(/\s+/)
        .filter(Boolean)
        .map((word, place) => {
          const plain = normalizeSpokenWord(word)
          // oxlint-disable-next-line react/no-array-index-key -- a word is its place
          if (!plain) return <span key={place}>{word}</span> // a lone dash, which nobody can say
          const isHeard = heard.has(plain)
          if (isBlank(place) && !isHeard && !isHintOn) {
            return (
              <span
                // oxlint-disable-next-line react/no-array-index-key
                key={place}
                className="inline-block h-[1.5em] rounded-md bg-slate-300"
                style={{ width: `${word.length}ch` }}
              >
                <span className="sr-only">…</span>
              </span>
            )
          }
          const look = isHeard
            ? 'animate-[appear_0.5s_both] font-bold text-green-700'
            : isHintOn
              ? 'font-bold text-blue-700'
              : ''
          return (
            <button
              // oxlint-disable-next-line react/no-array-index-key
              key={place}
              type="button"
              title={t('standardPages:task.viewWordDetails')}
              onClick={() => onLookUp(plain)}
              className={`rounded-md hover:bg-slate-100 ${look}`}
            >
              {word}
            </button>
          )
        })}
    </p>
  )
}
