import { ChoiceQuestion } from './ChoiceQuestion'
import { Sound } from './sounds'
import type { QuestionProps } from './useAnswerDraft'

export function WordMeaningQuestion(props: QuestionProps) {
  const { content, audio_path, metadata } = props.question
  return (
    <ChoiceQuestion
      {...props}
      instruction="Chọn nghĩa đúng của từ"
      extraFeedback={
        metadata?.context_sentence && (
          <p>
            Ví dụ: <span lang="en">{metadata.context_sentence}</span>
          </p>
        )
      }
    >
      <h2 lang="en" className="text-2xl font-bold">
        {content}
      </h2>
      {audio_path && <Sound src={audio_path} />}
    </ChoiceQuestion>
  )
}
