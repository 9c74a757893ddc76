/** Exams as learners take them and administrators write them, with their fields as the API names them. */

import { parseJsonField } from '@/api/responses'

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

/** What questions say beside their text. Which keys one has follows from its kind. */
export interface ExamQuestionMetadata {
  /** The place of the missing word, from 0. */
  blank_position?: number | null
  /** The right order. */
  original_sentence?: string | null
  /** An example. */
  context_sentence?: string | null
  phonetic_transcription?: string | null
  /** Such as "en-US". */
  language?: string | null
  /** Address of a recording to compare with. */
  model_audio_path?: string | null
}

/** What learners do. It decides how an answer is marked, and which options a question needs for it. */
export type ExamTask = 'write' | 'order' | 'choose' | 'match' | 'speak'

export interface ExamQuestionKind {
  /** For administrators: beside an exam's questions, and on the pages that create and edit one. */
  names: { list: string; create: string; edit: string }
  /** The colour of its badge. */
  tone: 'blue' | 'green' | 'purple' | 'yellow' | 'pink' | 'indigo' | 'red'
  task: ExamTask
  metadata: (keyof ExamQuestionMetadata)[]
  /** Whether the question's page takes addresses of sounds as options, too. */
  hasSoundOptions: boolean
}

/** Every kind of question, in the order in which administrators choose one. */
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

/** None for a type that isn't known here, or not chosen yet. */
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
  parseJsonField(metadata) ?? {}

/** One learner's try at an exam. */
export interface ExamAttempt {
  id: number
  exam_id: number
  /** Any other value: given up. */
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

/** Such as "5/7 (71.4%)". */
export const scoreText = ({ score, max_score, score_percentage }: ExamAttempt) =>
  `${score ?? 0}/${max_score ?? 0} (${score_percentage ?? 0}%)`
