import type { Context } from '../http'
import { sortByOrder } from '../lists'
import { fileUrl, pathFromUrl } from '../media'
import type { Fields, Row, Store } from '../store'
import type { Translations } from '../translations'

export interface Exam extends Row {
  title: string
  description: string
  lesson_id: number | null
  level_id: number | null
  /** In seconds. 0 means no limit. */
  duration: number
  /** In percent. */
  passing_score: number
  /** Only stored for the form. Results use the sum of the questions' points. */
  max_score: number
  max_attempts: number
  is_active: boolean
  is_randomized: boolean
  translations: Translations<{ title: string; description?: string }>
  created_at: string
}

export const newExam = (fields: Partial<Exam> & { title: string }): Fields<Exam> => ({
  description: '',
  lesson_id: null,
  level_id: null,
  duration: 0,
  passing_score: 70,
  max_score: 0,
  max_attempts: 0,
  is_active: true,
  is_randomized: false,
  translations: {},
  created_at: new Date().toISOString(),
  ...fields,
})

export interface ExamQuestion extends Row {
  exam_id: number
  type: string
  content: string
  /** The path of a stored file. */
  audio_path: string | null
  image_path: string | null
  points: number
  order: number
  sentence_id: number | null
  metadata: Record<string, unknown>
}

export interface ExamOption extends Row {
  question_id: number
  /** A text, or the path of a stored recording or picture. */
  content: string
  content_type: string
  is_correct: boolean
  order: number
  metadata: Record<string, unknown>
}

export interface ExamAttempt extends Row {
  exam_id: number
  user_id: number
  status: 'in_progress' | 'completed'
  started_at: string
  completed_at: string | null
  score: number | null
  max_score: number | null
  score_percentage: number | null
  is_passed: boolean | null
  time_spent: number | null
  created_at: string
}

export interface ExamAnswer extends Row {
  attempt_id: number
  question_id: number
  is_correct: boolean
  feedback: string | null
  user_answer?: string
  selected_options?: unknown[]
  metadata: {
    matches?: Record<string, unknown>
    pronunciation_score?: Record<'overall' | 'fluency' | 'accuracy', number> & {
      problem_sounds: string[]
    }
  }
  audio_answer_path: string | null
}

export const examTables = (store: Store) => ({
  exams: store.table<Exam>('exams'),
  questions: store.table<ExamQuestion>('exam_questions'),
  options: store.table<ExamOption>('exam_question_options'),
  attempts: store.table<ExamAttempt>('exam_attempts'),
  answers: store.table<ExamAnswer>('exam_answers'),
})

export const questionsOf = (store: Store, examId: number) =>
  sortByOrder(examTables(store).questions.filter((question) => question.exam_id === examId))

export const optionsOf = (store: Store, questionId: number) =>
  sortByOrder(examTables(store).options.filter((option) => option.question_id === questionId))

type Content = Pick<ExamOption, 'content' | 'content_type'>
const isFile = ({ content_type }: Content) => ['audio', 'image'].includes(content_type)

/** Returns the content to store. Forms send back the full URL of a file, but the database contains only its path. */
export const convertFileUrlToPath = (c: Context, option: Content) =>
  isFile(option) ? pathFromUrl(c, option.content) : option.content

/** Returns an option for the client, with the full URL of its file and with its metadata as JSON text. */
export const toOptionResponse = (c: Context, option: ExamOption) => ({
  ...option,
  content: isFile(option) ? fileUrl(c, option.content) : option.content,
  metadata: JSON.stringify(option.metadata),
})

export const toQuestionResponse = (
  c: Context,
  store: Store,
  question: ExamQuestion,
  options = optionsOf(store, question.id),
) => ({
  ...question,
  audio_path: fileUrl(c, question.audio_path),
  image_path: fileUrl(c, question.image_path),
  options: options.map((option) => toOptionResponse(c, option)),
})
