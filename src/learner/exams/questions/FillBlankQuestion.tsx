import { Fragment } from 'react'
import { getWordsWithBlank } from './answerable'
import { QuestionFrame } from './QuestionFrame'
import { type QuestionProps, useAnswerDraft } from './useAnswerDraft'

const instruction = 'Nhập từ còn thiếu vào chỗ trống'

export function FillBlankQuestion(props: QuestionProps) {
  const { question, userAnswer, disabled } = props
  const draft = useAnswerDraft(props, userAnswer?.user_answer ?? '', (text) =>
    text.trim() ? { user_answer: text } : 'Vui lòng nhập câu trả lời của bạn',
  )
  const renderField = (placeholder: string, widthClass: string) => (
    <input
      value={draft.answer}
      onChange={({ target }) => draft.change(target.value)}
      disabled={disabled}
      readOnly={draft.isLocked}
      aria-label={instruction}
      placeholder={placeholder}
      // Autocomplete and spell checking could reveal the answer.
      autoCapitalize="none"
      autoComplete="off"
      autoCorrect="off"
      spellCheck={false}
      className={`min-h-11 rounded-xl border border-field bg-white px-3 text-base disabled:bg-slate-100 ${widthClass}`}
    />
  )
  const words = getWordsWithBlank(question)
  return (
    <QuestionFrame {...props} draft={draft} instruction={instruction} hasMedia>
      {words ? (
        <p lang="en" className="text-lg/9">
          {words.map(({ word, isBlank }, i) => (
            // oxlint-disable-next-line react/no-array-index-key -- a sentence may repeat its words
            <Fragment key={i}>
              {isBlank ? (
                <span lang="vi">{renderField('________', 'my-1 w-[9rem] max-w-full')}</span>
              ) : (
                word
              )}{' '}
            </Fragment>
          ))}
        </p>
      ) : (
        question.content && (
          <>
            <p lang="en" className="text-lg wrap-anywhere">
              {question.content}
            </p>
            {renderField('Câu trả lời của bạn', 'w-full')}
          </>
        )
      )}
    </QuestionFrame>
  )
}
