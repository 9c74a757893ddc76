import type { ExamQuestion, ExamQuestionOption, ExamQuestionType } from '@/records/exam'

export interface AdminExamQuestion extends ExamQuestion {
  /** Its weight in the exam. */
  points?: number | null
  order?: number | null
  /** The sentence that it was made from. */
  sentence_id?: number | null
}

export const EXAM_QUESTION_TYPE_LABELS: Record<ExamQuestionType, string> = {
  fill_blank: 'Điền vào chỗ trống',
  sentence_reorder: 'Sắp xếp câu',
  audio_choice: 'Lựa chọn âm thanh',
  word_meaning: 'Nghĩa của từ',
  word_definition_matching: 'Ghép từ với định nghĩa',
  pronunciation_choice: 'Lựa chọn phát âm',
  read_aloud: 'Đọc to',
}

/** One of its options is to be chosen. */
export const isSingleChoice = (type: string) =>
  ['word_meaning', 'audio_choice', 'pronunciation_choice'].includes(type)

export const isMatching = (type: string) => type === 'word_definition_matching'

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
