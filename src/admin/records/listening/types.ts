import type { StoredTranslations } from '@/admin/kit/translations'
import type { Audio } from '../audio/types'
import type { Vocabulary } from '../vocabulary/types'

export type AudioType = 'dialogue' | 'monologue' | 'situation'

/** A listening exercise as administrators see it. */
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
  /** Stored path of what learners hear. */
  audio_path?: string | null
  /** Only with a single exercise. */
  subtitles?: ListeningSubtitle[] | null
  questions?: ListeningQuestion[] | null
  vocabularies?: ListeningVocabulary[] | null
}

/** A timed line of an exercise. */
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
  /** Texts by language beside accepted renderings; `readTranslations` tells them apart. */
  translations?: unknown
  /** Stored path of the line's own recording. */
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
  /** Settings that depend on the type. */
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

/** A word that matters in an exercise. */
export interface ListeningVocabulary {
  id: number
  listening_exercise_id: number
  vocabulary_id: number
  order?: number | null
  /** How the exercise uses the word. */
  context?: string | null
  vocabulary?: Vocabulary | null
}
