import { ChoiceQuestion } from './ChoiceQuestion'
import type { QuestionProps } from './useAnswerDraft'

export function PronunciationChoiceQuestion(props: QuestionProps) {
  const { content, metadata } = props.question
  const transcription = metadata?.phonetic_transcription
  return (
    <ChoiceQuestion
      {...props}
      heading="Chọn cách phát âm đúng"
      hasSoundOptions
      instruction="Nghe các lựa chọn và chọn cách phát âm đúng"
      correctLabels={{ heading: 'Cách phát âm đúng:', playButton: 'Nghe cách phát âm đúng' }}
      extraFeedback={
        transcription && (
          <p>
            Phiên âm: <span lang="en">{transcription}</span>
          </p>
        )
      }
    >
      <p lang="en" className="text-2xl font-bold">
        {content}
      </p>
      {transcription && (
        <p lang="en" className="text-slate-600">
          {transcription}
        </p>
      )}
    </ChoiceQuestion>
  )
}
