/** Exams as learners take them and administrators write them, with their fields as the API names them. */

import { jsonOf } from '@/api/answers'

export const EXAM_QUESTION_TYPES = [
  'fill_blank',
  'sentence_reorder',
  'audio_choice',
  'word_meaning',
  'word_definition_matching',
  'pronunciation_choice',
  'read_aloud',
] as const

export type ExamQuestionType = (typeof EXAM_QUESTION_TYPES)[number]

export interface Exam {
  id: number
  title: string
  description?: string | null
  /** Whole seconds for one attempt; without them there is no limit. */
  duration?: number | null
  questions_count?: number | null
  /** In percent. */
  passing_score: number
  lesson_id?: number | null
}

/** Each type of question has keys of its own. */
export interface ExamQuestionMetadata {
  /** fill_blank: the place of the missing word, from 0. */
  blank_position?: number | null
  /** sentence_reorder: the right order. */
  original_sentence?: string | null
  /** word_meaning: an example. */
  context_sentence?: string | null
  /** pronunciation_choice */
  phonetic_transcription?: string | null
  /** read_aloud: such as "en-US". */
  language?: string | null
  /** read_aloud: address of a recording to compare with. */
  model_audio_path?: string | null
}

export interface ExamQuestion {
  id: number
  type: ExamQuestionType
  content?: string | null
  audio_path?: string | null
  image_path?: string | null
  metadata?: ExamQuestionMetadata | null
  options?: ExamQuestionOption[] | null
}

export interface ExamQuestionOption {
  id: number
  /** The text; for a sound or a picture its address. */
  content?: string | null
  /** In matching questions it may name the option's role. */
  content_type?: 'text' | 'audio' | 'image' | 'word' | 'definition' | null
  order?: number | null
  is_correct?: boolean | null
  /** An object, or one as JSON text: read it with `optionMetadata`. */
  metadata?: string | ExamOptionMetadata | null
}

/** What pairs the options of a matching question; other keys describe an option for its authors. */
export interface ExamOptionMetadata {
  type?: 'word' | 'definition' | null
  /** On a word: the `id` in the metadata of its definition. */
  matches_with?: string | number | null
  id?: string | number | null
  [key: string]: unknown
}

/** Empty where an option has none, or none that can be read. */
export const optionMetadata = ({ metadata }: ExamQuestionOption): ExamOptionMetadata =>
  jsonOf(metadata) ?? {}

/** One learner's try at an exam. */
export interface ExamAttempt {
  id: number
  exam_id: number
  /** Any other value: given up. */
  status: 'in_progress' | 'completed' | 'abandoned'
  started_at: string
  completed_at?: string | null
  score?: number | null
  max_score?: number | null
  score_percentage?: number | null
  is_passed?: boolean | null
  /** Whole seconds. */
  time_spent?: number | null
}
