import type { ComponentType } from 'react'
import type { ExamQuestionType } from '@/records/exam'
import { AudioChoiceQuestion } from './AudioChoiceQuestion'
import { FillBlankQuestion } from './FillBlankQuestion'
import { PronunciationChoiceQuestion } from './PronunciationChoiceQuestion'
import { Warning } from './QuestionFrame'
import { ReadAloudQuestion } from './ReadAloudQuestion'
import { SentenceReorderQuestion } from './SentenceReorderQuestion'
import type { QuestionProps } from './useAnswerDraft'
import { WordDefinitionMatchingQuestion } from './WordDefinitionMatchingQuestion'
import { WordMeaningQuestion } from './WordMeaningQuestion'

const questionComponents: Record<ExamQuestionType, ComponentType<QuestionProps>> = {
  fill_blank: FillBlankQuestion,
  sentence_reorder: SentenceReorderQuestion,
  audio_choice: AudioChoiceQuestion,
  word_meaning: WordMeaningQuestion,
  word_definition_matching: WordDefinitionMatchingQuestion,
  pronunciation_choice: PronunciationChoiceQuestion,
  read_aloud: ReadAloudQuestion,
}

/**
 * Renders the component for the question's type. The key resets the component for each question and after each
 * accepted answer, which also stops a recording.
 */
export function ExamQuestionView(props: QuestionProps) {
  const { question, userAnswer } = props
  if (!Object.hasOwn(questionComponents, question.type)) {
    return <Warning>Không hỗ trợ câu hỏi này: {question.type}</Warning>
  }
  const Question = questionComponents[question.type]
  const resetKey = `${question.id} ${userAnswer?.id}`
  return <Question key={resetKey} {...props} />
}
