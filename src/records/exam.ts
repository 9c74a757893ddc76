/** Types of exams. The fields have the same names as in the API. */

import { parseJsonField } from '@/api/responses'

export interface Exam {
  id: number
  title: string
  description?: string | null
  /** Time limit of an attempt in whole seconds. Without a value, there is no limit. */
  duration?: number | null
  questions_count?: number | null
  /** In percent. */
  passing_score: number
  lesson_id?: number | null
}

/** Additional data of a question. The kind of question decides which of the fields it has. */
export interface ExamQuestionMetadata {
  /** The position of the missing word, starting at 0. */
  blank_position?: number | null
  /** The sentence in the right order. */
  original_sentence?: string | null
  /** An example sentence. */
  context_sentence?: string | null
  phonetic_transcription?: string | null
  /** Such as "en-US". */
  language?: string | null
  /** The address of a model recording. */
  model_audio_path?: string | null
}

/**
 * The learner's task in a question. The task decides how answers are marked, and which options the
 * question needs.
 */
export type ExamTask = 'write' | 'order' | 'choose' | 'match' | 'speak'

export interface ExamQuestionKind {
  /**
   * Names for administrators: in an exam's list of questions, and on the pages that create and edit
   * a question.
   */
  names: { list: string; create: string; edit: string }
  /** The colour of the badge in lists. */
  tone: 'blue' | 'green' | 'purple' | 'yellow' | 'pink' | 'indigo' | 'red'
  task: ExamTask
  metadata: (keyof ExamQuestionMetadata)[]
  /** Whether an option can also be the address of a sound. */
  hasSoundOptions: boolean
}

/** All kinds of questions, in the order in which administrators see them. */
export const EXAM_QUESTION_KINDS = {
  fill_blank: {
    names: {
      list: 'Điền vào chỗ trống',
      create: 'Điền vào từ khuyết',
      edit: 'Fill in the Blank',
    },
    tone: 'blue',
    task: 'write',
    metadata: ['blank_position'],
    hasSoundOptions: false,
  },
  sentence_reorder: {
    names: { list: 'Sắp xếp câu', create: 'Sắp xếp từ', edit: 'Sentence Reorder' },
    tone: 'green',
    task: 'order',
    metadata: ['original_sentence'],
    hasSoundOptions: false,
  },
  audio_choice: {
    names: { list: 'Lựa chọn âm thanh', create: 'Chọn âm thanh', edit: 'Audio Choice' },
    tone: 'purple',
    task: 'choose',
    metadata: [],
    hasSoundOptions: false,
  },
  word_meaning: {
    names: { list: 'Nghĩa của từ', create: 'Nghĩa của từ', edit: 'Word Meaning' },
    tone: 'yellow',
    task: 'choose',
    metadata: ['context_sentence'],
    hasSoundOptions: false,
  },
  word_definition_matching: {
    names: {
      list: 'Ghép từ với định nghĩa',
      create: 'Ghép từ với định nghĩa',
      edit: 'Word-Definition Matching',
    },
    tone: 'pink',
    task: 'match',
    metadata: [],
    hasSoundOptions: false,
  },
  pronunciation_choice: {
    names: {
      list: 'Lựa chọn phát âm',
      create: 'Lựa chọn phát âm',
      edit: 'Pronunciation Choice',
    },
    tone: 'indigo',
    task: 'choose',
    metadata: ['phonetic_transcription'],
    hasSoundOptions: true,
  },
  read_aloud: {
    names: { list: 'Đọc to', create: 'Đọc to', edit: 'Read Aloud' },
    tone: 'red',
    task: 'speak',
    metadata: ['language', 'model_audio_path'],
    hasSoundOptions: false,
  },
} satisfies Record<string, ExamQuestionKind>

export type ExamQuestionType = keyof typeof EXAM_QUESTION_KINDS

/** Returns undefined if the type is unknown or not chosen yet. */
export const questionKind = (type: string): ExamQuestionKind | undefined =>
  Object.hasOwn(EXAM_QUESTION_KINDS, type)
    ? EXAM_QUESTION_KINDS[type as ExamQuestionType]
    : undefined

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
  /** The option's text, or the address of its sound or picture. */
  content?: string | null
  /** In matching questions, this can also be the option's role, "word" or "definition". */
  content_type?: 'text' | 'audio' | 'image' | 'word' | 'definition' | null
  order?: number | null
  is_correct?: boolean | null
  /** An object, or JSON text. `optionMetadata` reads both. */
  metadata?: string | ExamOptionMetadata | null
}

/** Connects the words and definitions of a matching question. Other keys are notes for authors. */
export interface ExamOptionMetadata {
  type?: 'word' | 'definition' | null
  /** For a word: the `id` in the metadata of its definition. */
  matches_with?: string | number | null
  id?: string | number | null
  [key: string]: unknown
}

/** Returns an empty object if the metadata is missing or invalid. */
export const optionMetadata = ({ metadata }: ExamQuestionOption): ExamOptionMetadata =>
  parseJsonField(metadata) ?? {}

export interface ExamAttempt {
  id: number
  exam_id: number
  /** Any other value also means "abandoned". */
  status: 'in_progress' | 'completed' | 'abandoned'
  started_at?: string | null
  completed_at?: string | null
  score?: number | null
  max_score?: number | null
  score_percentage?: number | null
  is_passed?: boolean | null
  /** Whole seconds. */
  time_spent?: number | null
}

/** Returns a text such as "5/7 (71.4%)". */
export const formatScore = ({ score, max_score, score_percentage }: ExamAttempt) =>
  `${score ?? 0}/${max_score ?? 0} (${score_percentage ?? 0}%)`
