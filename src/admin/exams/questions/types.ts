import type { EditableList } from '@/admin/kit/editableList'
import type { Option } from '@/admin/kit/parts'
import {
  EXAM_QUESTION_KINDS,
  type ExamQuestion,
  type ExamQuestionKind,
  type ExamQuestionOption,
} from '@/records/exam'

export interface AdminExamQuestion extends ExamQuestion {
  points?: number | null
  order?: number | null
  /** Id of the sentence from which the question was generated. */
  sentence_id?: number | null
}

/** Returns the question types as options of a select. Each form has its own names for them. */
export const getQuestionTypeOptions = (form: keyof ExamQuestionKind['names']): Option[] =>
  Object.entries(EXAM_QUESTION_KINDS).map(([value, { names }]) => ({ value, label: names[form] }))

/** Returns the options of one question as a list that forms and buttons can update. */
export const getAnswerOptionList = (
  questionList: EditableList<AdminExamQuestion>,
  questionId: number,
): EditableList<ExamQuestionOption> => ({
  ...questionList,
  rows: questionList.rows.find(({ id }) => id === questionId)?.options ?? [],
  hasAllRows: true, // a question always contains all its options
  loadNearbyRows: undefined, // would load questions, not options
  setRows: (change) =>
    questionList.setRows((questions) =>
      questions.map((question) =>
        question.id === questionId
          ? { ...question, options: change(question.options ?? []) }
          : question,
      ),
    ),
})
