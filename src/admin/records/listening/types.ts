import type { StoredTranslations } from '@/admin/kit/translations'
import type { Audio } from '../audio/types'
import type { Vocabulary } from '../vocabulary/types'

export type AudioType = 'dialogue' | 'monologue' | 'situation'

/** A listening exercise, with the fields that administrators see. */
export interface ListeningExercise {
  id: number
  title: string
  description?: string | null
  /** The whole text, a sentence on each line. */
  subtitle?: string | null
  subtitle_vn?: string | null
  duration_seconds?: number | null
  level_id?: number | null
  level?: { name: string } | null
  lesson?: { id: number; name: string } | null
  audio_type?: AudioType | null
  is_active?: boolean | null
  translations?: StoredTranslations | null
  audios?: Audio[] | null
  /** Path of the recording that learners hear. */
  audio_path?: string | null
  /** Only in the response for a single exercise. */
  subtitles?: ListeningSubtitle[] | null
  questions?: ListeningQuestion[] | null
  vocabularies?: ListeningVocabulary[] | null
}

/** A line of an exercise, with its time in the recording. */
export interface ListeningSubtitle {
  id: number
  listening_exercise_id: number
  order?: number | null
  /** Seconds from the start of the exercise's recording. */
  start_time?: number | null
  end_time?: number | null
  text_en?: string | null
  text_vi?: string | null
  ipa?: string | null
  speaker?: string | null
  /**
   * Translated texts by language, and translations that count as right answers. `readTranslations`
   * separates them.
   */
  translations?: unknown
  /** Path of the line's own recording. */
  audio_path?: string | null
}

export interface ListeningQuestion {
  id: number
  listening_exercise_id: number
  type?: string | null
  question_text?: string | null
  instruction?: string | null
  points?: number | null
  order?: number | null
  /** Settings that depend on the question's `type`. */
  metadata?: unknown
  options?: ListeningQuestionOption[] | null
  sample_answers?: ListeningSampleAnswer[] | null
}

export interface ListeningQuestionOption {
  id: number
  content: string
  is_correct?: boolean | null
  order?: number | null
}

export interface ListeningSampleAnswer {
  id: number
  answer_text: string
  explanation?: string | null
}

/** A word that an exercise teaches. */
export interface ListeningVocabulary {
  id: number
  listening_exercise_id: number
  vocabulary_id: number
  order?: number | null
  /** A note about how the exercise uses the word. */
  context?: string | null
  vocabulary?: Vocabulary | null
}
