import type { RefObject } from 'react'
import { useTranslation } from '@/i18n'
import type { Phrase } from '@/learner/activity-kit/phrase'
import type { Cloze } from './cloze'

export type Result = 'correct' | 'incorrect'

const resultClasses = {
  open: 'border-brand bg-orange-50 text-link',
  correct: 'border-green-700 bg-green-50 text-green-800',
  incorrect: 'border-red-700 bg-red-50 text-red-700 line-through',
}

interface Props {
  cloze: Cloze
  hint: Phrase
  answer: string
  result: Result | undefined
  inputRef: RefObject<HTMLInputElement | null>
  onChange: (answer: string) => void
}

/**
 * Shows the text with an answer field in place of the missing word. Pressing anywhere in the label focuses the field.
 */
export function ClozeText({ cloze, hint, answer, result, inputRef, onChange }: Props) {
  const { t, i18n } = useTranslation()
  const boxClass = `rounded-xl border-2 px-2 py-1 text-center [grid-area:2/1] ${resultClasses[result ?? 'open']}`
  return (
    // On phones, the text starts at the top, so that the keyboard doesn't cover the hint.
    <label className="flex w-full grow flex-col justify-center gap-5 max-lg:low:justify-start low:gap-3">
      <span
        lang="en"
        className="text-3xl leading-relaxed font-bold wrap-anywhere low:text-2xl low:leading-normal"
      >
        {cloze.textBefore}{' '}
        <span className="inline-grid max-w-full min-w-15 align-bottom">
          {/* An input doesn't grow with its text, so this invisible copy of the answer sets the width. */}
          <span aria-hidden className={`invisible overflow-hidden whitespace-pre ${boxClass}`}>
            {answer || '____'}
          </span>
          <input
            ref={inputRef}
            size={1}
            value={answer}
            disabled={!!result}
            autoComplete="off"
            autoCorrect="off"
            autoCapitalize="off"
            spellCheck={false}
            className={`w-full min-w-0 ${boxClass}`}
            onChange={({ target }) => onChange(target.value)}
          />
          <span role="status" className="flex justify-center">
            {result && (
              <span lang={i18n.language} className="sr-only">
                {t(`standardPages:writing.${result}`, { answer: cloze.expected })}
              </span>
            )}
            {result === 'incorrect' && (
              <span aria-hidden className="mb-1 rounded-xl bg-green-800 px-3 text-lg text-white">
                {cloze.expected}
              </span>
            )}
          </span>
        </span>{' '}
        {cloze.textAfter}
      </span>
      <span lang={hint.lang} className="text-lg text-slate-600">
        {hint.text}
      </span>
    </label>
  )
}
