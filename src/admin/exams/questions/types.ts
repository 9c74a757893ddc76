import type { EditableRows } from '@/admin/kit/actions'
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

/** The options of one question as a list of rows. A question always comes with all its options. */
export const optionRows = (
  { setRows, ...questions }: EditableRows<AdminExamQuestion>,
  questionId: number,
): EditableRows<ExamQuestionOption> => ({
  ...questions,
  hasAllRows: true,
  setRows: (change) =>
    setRows((rows) =>
      rows.map((question) =>
        question.id === questionId
          ? { ...question, options: change(question.options ?? []) }
          : question,
      ),
    ),
})
