import type { Option } from '@/admin/kit/parts'
import {
  EXAM_QUESTION_KINDS,
  type ExamQuestion,
  type ExamQuestionKind,
  type ExamQuestionOption,
} from '@/records/exam'

export interface AdminExamQuestion extends ExamQuestion {
  /** Its weight in the exam. */
  points?: number | null
  order?: number | null
  /** The sentence that it was made from. */
  sentence_id?: number | null
}

/** The kinds of question to choose from, by their names in one of the forms. */
export const questionTypes = (place: keyof ExamQuestionKind['names']): Option[] =>
  Object.entries(EXAM_QUESTION_KINDS).map(([value, { names }]) => ({ value, label: names[place] }))

/** A change to a question's options, for whoever keeps them. */
export type ChangeOptions = (
  change: (options: ExamQuestionOption[]) => ExamQuestionOption[],
) => void

/** The options with this one in its old place, or at the end. */
export const withOption = (saved: ExamQuestionOption) => (options: ExamQuestionOption[]) =>
  options.some(({ id }) => id === saved.id)
    ? options.map((option) => (option.id === saved.id ? saved : option))
    : [...options, saved]

export const withoutOption = (gone: ExamQuestionOption) => (options: ExamQuestionOption[]) =>
  options.filter(({ id }) => id !== gone.id)
