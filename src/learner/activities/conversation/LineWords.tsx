import { type PronunciationResult, normalizeSpokenWord } from '@/learner/activity-kit/speech/words'

function lookOf(word: string, heard: PronunciationResult | undefined) {
  if (!heard) return undefined
  const plain = normalizeSpokenWord(word)
  if (!plain) return 'text-white/80'
  if (heard.correctWords.includes(plain)) return 'text-white'
  if (heard.recognizedWords.includes(plain)) return 'font-semibold text-yellow-300'
  if (heard.allWords.includes(plain)) return 'mx-0.5 rounded bg-white px-1 font-bold text-red-700'
  return 'text-white/60'
}

/**
 * The learner's line with each word in the colour of how it was said. Its words stay the same elements before and
 * after, or a screen reader would read the line again.
 */
export const LineWords = ({ text, heard }: { text: string; heard?: PronunciationResult }) =>
  text
    .trim()
    .split(/(\s+)/)
    .map((part, place) =>
      part.trim() ? (
        // oxlint-disable-next-line react/no-array-index-key -- a word is its place in the line
        <span key={place} className={lookOf(part, heard)}>
          {part}
        </span>
      ) : (
        part
      ),
    )
