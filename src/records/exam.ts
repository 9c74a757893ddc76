/** Exams as learners take them and administrators write them, with their fields as the API names them. */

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
  questions_count?: number
  /** In percent. */
  passing_score: number
  lesson_id?: number | null
}

/** Each type of question has keys of its own. */
export interface ExamQuestionMetadata {
  /** fill_blank: the place of the missing word, from 0. */
  blank_position?: number | null
  /** sentence_reorder: the right order. */
  original_sentence?: string
  /** word_meaning: an example. */
  context_sentence?: string
  /** pronunciation_choice */
  phonetic_transcription?: string
  /** read_aloud: such as "en-US". */
  language?: string
  /** read_aloud: address of a recording to compare with. */
  model_audio_path?: string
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
  order?: number
  is_correct?: boolean
  /** An object, or one as JSON text: read it with `optionMetadata`. */
  metadata?: string | ExamOptionMetadata | null
}

/** What pairs the options of a matching question; other keys describe an option for its authors. */
export interface ExamOptionMetadata {
  type?: 'word' | 'definition'
  /** On a word: the `id` in the metadata of its definition. */
  matches_with?: string | number
  id?: string | number
  [key: string]: unknown
}

/** Empty where an option has none, or none that can be read. */
export function optionMetadata({ metadata }: ExamQuestionOption): ExamOptionMetadata {
  try {
    const read = (
      typeof metadata === 'string' ? JSON.parse(metadata) : metadata
    ) as ExamOptionMetadata | null
    return typeof read === 'object' && read ? read : {}
  } catch {
    return {}
  }
}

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
