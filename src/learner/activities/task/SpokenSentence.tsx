import { useTranslation } from '@/i18n'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import { plainWord, splitWords } from '@/learner/activity-kit/words'
import type { TaskProgress } from './types'
import { sentenceClass } from '../SentenceFrame'

interface Props {
  progress: TaskProgress
  text: string
  /** The words heard so far, normalized by `normalizeSpokenWord`. */
  heardWords: ReadonlySet<string>
  isHintVisible: boolean
  /** Receives the word without capitals and punctuation: "tea" for "Tea." */
  onLookUp: (word: string) => void
}

/** Shows the words to say. Some may be hidden until they are heard. Pressing a visible word looks up its meaning. */
export function SpokenSentence({ progress, text, heardWords, isHintVisible, onLookUp }: Props) {
  const { t } = useTranslation()
  const { type, blank_order } = progress
  if (type === 'fill' && !blank_order)
    return (
      <p lang="en" className={sentenceClass}>
        {text}
      </p>
    )

  const blankIndexes = new Set(blank_order?.split(',').map((index) => Number.parseInt(index, 10)))
  const isBlank = (index: number) =>
    type === 'speak_hidden' || (type === 'fill' && blankIndexes.has(index))

  return (
    <p lang="en" className={`flex flex-wrap justify-center gap-x-2 gap-y-1 ${sentenceClass}`}>
      {splitWords(text).map((word, index) => {
        const normalizedWord = normalizeSpokenWord(word)
        // oxlint-disable-next-line react/no-array-index-key -- the words never change their order
        if (!normalizedWord) return <span key={index}>{word}</span> // a lone dash, which nobody can say
        const isHeard = heardWords.has(normalizedWord)
        if (isBlank(index) && !isHeard && !isHintVisible) {
          return (
            <span
              // oxlint-disable-next-line react/no-array-index-key
              key={index}
              className="inline-block h-[1.5em] rounded-md bg-slate-300"
              style={{ width: `${word.length}ch` }}
            >
              <span className="sr-only">…</span>
            </span>
          )
        }
        const wordClass = isHeard
          ? 'animate-[appear_0.5s_both] font-bold text-green-700'
          : isHintVisible
            ? 'font-bold text-blue-700'
            : ''
        return (
          <button
            // oxlint-disable-next-line react/no-array-index-key
            key={index}
            type="button"
            title={t('standardPages:task.viewWordDetails')}
            onClick={() => onLookUp(plainWord(word))}
            className={`rounded-md hover:bg-slate-100 ${wordClass}`}
          >
            {word}
          </button>
        )
      })}
    </p>
  )
}
