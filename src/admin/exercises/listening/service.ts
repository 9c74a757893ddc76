import { postOnce } from '@/admin/kit/postOnce'
import { toFormData } from '@/api/forms'
import { del, getList, path, post, put } from '@/api/request'
import { ADMIN_LISTENING_API } from '@/admin/records/listening/service'
import type {
  ListeningQuestion,
  ListeningQuestionOption,
  ListeningSampleAnswer,
  ListeningSubtitle,
  ListeningVocabulary,
} from '@/admin/records/listening/types'
import type { ListeningProgress } from './types'

type Id = number | string

const getExercisePath = (id: Id) => path`${ADMIN_LISTENING_API}/exercises/${id}`

// Subtitles

/** The request body for a subtitle. The server keeps the stored value of missing fields. */
export interface SubtitleBody {
  listening_exercise_id: Id
  text_en: string
  text_vi?: string
  ipa: string
  start_time: number
  end_time: number
  order?: number
  speaker?: string
  translations?: string | object
}

export const fetchAdminListeningSubtitles = (exerciseId: Id) =>
  getList<ListeningSubtitle>(
    path`${getExercisePath(exerciseId)}/subtitles`,
    'Error fetching subtitles by exercise:',
  )

export const createAdminListeningSubtitle = (body: SubtitleBody) =>
  post(path`${ADMIN_LISTENING_API}/subtitles`, 'Error creating subtitle:', body)

export const updateAdminListeningSubtitle = (id: number, body: SubtitleBody) =>
  post(path`${ADMIN_LISTENING_API}/subtitles/${id}`, 'Error updating subtitle:', body)

export const deleteAdminListeningSubtitle = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/subtitles/${id}`, 'Error deleting subtitle:')

export const syncAdminListeningSubtitles = (exerciseId: Id) =>
  postOnce<{ count?: number | null }>(
    path`${getExercisePath(exerciseId)}/subtitles/sync`,
    'Error syncing subtitles:',
  )

export const importAdminListeningSubtitlesSrt = (
  exerciseId: Id,
  file: File,
  clearExisting: boolean,
) =>
  postOnce<{ statistics?: { imported?: number | null } }>(
    path`${getExercisePath(exerciseId)}/import-subtitles-srt`,
    'Error importing subtitles from SRT file:',
    toFormData([
      ['file', file],
      ['clear_existing', clearExisting],
    ]),
  )

export const cutAdminListeningSubtitleAudio = (id: number) =>
  post(path`${ADMIN_LISTENING_API}/subtitles/${id}/cut-audio`, 'Error cutting audio for subtitle:')

export const cutAllAdminListeningSubtitlesAudio = (exerciseId: Id) =>
  post<{ successful?: number | null; failed?: number | null }>(
    path`${getExercisePath(exerciseId)}/cut-all-subtitles`,
    'Error cutting audio for all subtitles:',
  )

// Vocabulary

export interface VocabularyBody {
  listening_exercise_id: Id
  vocabulary_id: string
  order?: number
  context: string
}

export const fetchAdminListeningVocabularies = (exerciseId: Id) =>
  getList<ListeningVocabulary>(
    path`${getExercisePath(exerciseId)}/vocabularies`,
    'Error fetching vocabularies by exercise:',
  )

export const createAdminListeningVocabulary = (body: VocabularyBody) =>
  post(path`${ADMIN_LISTENING_API}/vocabularies`, 'Error creating listening vocabulary:', body)

export const updateAdminListeningVocabulary = (id: number, body: VocabularyBody) =>
  post(
    path`${ADMIN_LISTENING_API}/vocabularies/${id}`,
    'Error updating listening vocabulary:',
    body,
  )

export const deleteAdminListeningVocabulary = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/vocabularies/${id}`, 'Error deleting listening vocabulary:')

// Questions, options and sample answers

export interface QuestionBody {
  listening_exercise_id: Id
  type: string
  question_text: string
  instruction: string
  points: number | null
  order?: number
  metadata?: unknown
}

export const fetchAdminListeningQuestions = (exerciseId: Id) =>
  getList<ListeningQuestion>(
    path`${getExercisePath(exerciseId)}/questions`,
    'Error fetching questions by exercise:',
  )

export const createAdminListeningQuestion = (body: QuestionBody) =>
  post(path`${ADMIN_LISTENING_API}/questions`, 'Error creating question:', body)

export const updateAdminListeningQuestion = (id: number, body: QuestionBody) =>
  post(path`${ADMIN_LISTENING_API}/questions/${id}`, 'Error updating question:', body)

export const deleteAdminListeningQuestion = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/questions/${id}`, 'Error deleting question:')

export interface OptionBody {
  listening_question_id: Id
  content: string
  is_correct: boolean
  order?: number
}

export const fetchAdminListeningOptions = (questionId: Id) =>
  getList<ListeningQuestionOption>(
    path`${ADMIN_LISTENING_API}/questions/${questionId}/options`,
    'Error fetching options by question:',
  )

export const createAdminListeningOption = (body: OptionBody) =>
  post(path`${ADMIN_LISTENING_API}/question-options`, 'Error creating question option:', body)

export const updateAdminListeningOption = (id: number, body: OptionBody) =>
  post(path`${ADMIN_LISTENING_API}/question-options/${id}`, 'Error updating question option:', body)

export const deleteAdminListeningOption = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/question-options/${id}`, 'Error deleting question option:')

export interface SampleAnswerBody {
  listening_question_id: Id
  answer_text: string
  explanation: string
}

export const fetchAdminListeningSampleAnswers = (questionId: Id) =>
  getList<ListeningSampleAnswer>(
    path`${ADMIN_LISTENING_API}/questions/${questionId}/sample-answers`,
    'Error fetching sample answers by question:',
  )

export const createAdminListeningSampleAnswer = (body: SampleAnswerBody) =>
  post(path`${ADMIN_LISTENING_API}/sample-answers`, 'Error creating sample answer:', body)

export const updateAdminListeningSampleAnswer = (id: number, body: SampleAnswerBody) =>
  put(path`${ADMIN_LISTENING_API}/sample-answers/${id}`, 'Error updating sample answer:', body)

export const deleteAdminListeningSampleAnswer = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/sample-answers/${id}`, 'Error deleting sample answer:')

// Progress of learners

interface ProgressQuery {
  exerciseId: Id
  page: number
  /** "1" for completed results, "0" for others, or an empty text for all. */
  completed: string
}

export const fetchAdminListeningProgress = ({ exerciseId, page, completed }: ProgressQuery) =>
  getList<ListeningProgress>(
    path`${ADMIN_LISTENING_API}/progress/user`,
    'Error fetching user progress:',
    {
      page,
      limit: 15,
      listening_exercise_id: exerciseId,
      completed: completed || undefined,
    },
  )
