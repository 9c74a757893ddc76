import { type PronunciationResult, normalizeSpokenWord } from '@/learner/activity-kit/speech/words'

function getWordClass(word: string, pronunciation: PronunciationResult | undefined) {
  if (!pronunciation) return undefined
  const normalizedWord = normalizeSpokenWord(word)
  if (!normalizedWord) return 'text-white/80'
  if (pronunciation.correctWords.includes(normalizedWord)) return 'text-white'
  if (pronunciation.recognizedWords.includes(normalizedWord)) return 'font-semibold text-yellow-300'
  if (pronunciation.allWords.includes(normalizedWord))
    return 'mx-0.5 rounded bg-white px-1 font-bold text-red-700'
  return 'text-white/60'
}

/**
 * Colours each word of the learner's line by its pronunciation. Even without a pronunciation result, each word has its
 * own element: if the elements were added later, a screen reader would read the line again.
 */
export const LineWords = ({
  text,
  pronunciation,
}: {
  text: string
  pronunciation?: PronunciationResult
}) =>
  text
    .trim()
    .split(/(\s+)/)
    .map((word, index) =>
      word.trim() ? (
        // oxlint-disable-next-line react/no-array-index-key -- the words never change their order
        <span key={index} className={getWordClass(word, pronunciation)}>
          {word}
        </span>
      ) : (
        word
      ),
    )
