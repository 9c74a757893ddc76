import { Fragment } from 'react'
import { english, meaningOf } from '@/learner/activity-kit/phrase'
import type { ListeningExercise } from '@/learner/activity-kit/sentences/service'
import { cardsByWord } from './markWords'

interface Props {
  data: ListeningExercise
  showTranslation: boolean
  subtitleSync?: boolean
  onVocabularyClick: (word: string) => void
}

const withoutMarks = (word: string) => word.replace(/[.,!?;:]/g, '')

/** The whole text of a recording at once. */
export function FullSubtitleText({
  data,
  showTranslation,
  subtitleSync = true,
  onVocabularyClick,
}: Props) {
  const { text, lang } = showTranslation
    ? meaningOf(data.translations?.subtitle, data.subtitle_vn)
    : english(data.subtitle)
  if (!text.trim()) {
    return (
      <p lang="vi" className="py-16 text-center text-slate-600">
        {showTranslation
          ? 'Không có phụ đề tiếng Việt cho bài này'
          : 'Không có phụ đề tiếng Anh cho bài này'}
      </p>
    )
  }

  const known = cardsByWord(data.vocabularies)
  const show = (word: string, place: number) => {
    const plain = withoutMarks(word)
    if (!known.has(plain.toLowerCase())) return `${word} `
    const look = 'underline decoration-dotted underline-offset-4'
    return (
      <Fragment key={place}>
        {subtitleSync ? (
          <button
            type="button"
            title={`Click để xem nghĩa của "${plain}"`}
            onClick={() => onVocabularyClick(plain)}
            className={`rounded hover:bg-amber-200 ${look}`}
          >
            {word}
          </button>
        ) : (
          <span className={look}>{word}</span>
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
          <p key={i}>{showTranslation ? line : line.split(' ').map(show)}</p>
        ))}
    </div>
  )
}
