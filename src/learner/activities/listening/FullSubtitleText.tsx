import { Fragment } from 'react'
import { englishPhrase, translationOrVietnamese } from '@/learner/activity-kit/phrase'
import type { ListeningExercise } from '@/learner/activity-kit/sentences/service'
import { splitWords } from '@/learner/activity-kit/words'
import { collectWords } from './markWords'

interface Props {
  data: ListeningExercise
  showTranslation: boolean
  subtitleSync?: boolean
  onVocabularyClick: (word: string) => void
}

/**
 * Removes the symbols around a word and the full stops of "p.m." The word's own hyphens and apostrophes stay, as in the
 * vocabulary.
 */
const removePunctuation = (word: string) =>
  word.replace(/[.,!?;:]/g, '').replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, '')

/** Shows the whole text of a recording. The learner can press words that have a dictionary card. */
export function FullSubtitleText({
  data,
  showTranslation,
  subtitleSync = true,
  onVocabularyClick,
}: Props) {
  const { text, lang } = showTranslation
    ? translationOrVietnamese(data.translations?.subtitle, data.subtitle_vn)
    : englishPhrase(data.subtitle)
  if (!text.trim()) {
    return (
      <p lang="vi" className="py-16 text-center text-slate-600">
        {showTranslation
          ? 'Không có phụ đề tiếng Việt cho bài này'
          : 'Không có phụ đề tiếng Anh cho bài này'}
      </p>
    )
  }

  const vocabularyWords = collectWords(data.vocabularies)
  const renderWord = (word: string, index: number) => {
    const plainWord = removePunctuation(word)
    if (!vocabularyWords.has(plainWord.toLowerCase())) return `${word} `
    const wordClass = 'underline decoration-dotted underline-offset-4'
    return (
      <Fragment key={index}>
        {subtitleSync ? (
          <button
            type="button"
            title={`Click để xem nghĩa của "${plainWord}"`}
            onClick={() => onVocabularyClick(plainWord)}
            className={`rounded hover:bg-amber-200 ${wordClass}`}
          >
            {word}
          </button>
        ) : (
          <span className={wordClass}>{word}</span>
        )}{' '}
      </Fragment>
    )
  }
  return (
    <div
      lang={lang}
      className={`space-y-3 text-lg ${subtitleSync ? 'select-none' : 'select-text'}`}
    >
      {text
        .split('\n')
        .filter((line) => line.trim())
        .map((line, i) => (
          // oxlint-disable-next-line react/no-array-index-key -- the text never changes
          <p key={i}>{showTranslation ? line : splitWords(line).map(renderWord)}</p>
        ))}
    </div>
  )
}
