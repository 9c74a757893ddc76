import { getList, path, getRecord } from '@/api/request'
import type { Vocabulary } from '../vocabulary'

export interface ListeningExercise {
  id: number
  title: string
  /** In the learner's language. */
  translations?: { title?: string | null; subtitle?: string | null } | null
  /** Stored path of the whole recording. */
  audio?: string | null
  /** The whole text, a sentence on each line. */
  subtitle?: string | null
  subtitle_vn?: string | null
  lesson_id?: number | null
  vocabularies?: ListeningVocabulary[] | null
}

/** One timed sentence of an exercise. */
export interface ListeningSubtitle {
  id: number
  order: number
  /** Seconds from the start of the exercise's recording. */
  start_time: number
  end_time: number
  text_en?: string | null
  /** Stands in for an empty `text_en`. */
  text?: string | null
  text_vi?: string | null
  ipa?: string | null
  /** Stored path of the sentence's own recording. */
  audio?: string | null
  /** The sentence in the learner's language, or the accepted renderings. */
  translations?: { text?: string | null } | SubtitleTranslation[] | string | null
}

export interface SubtitleTranslation {
  en?: string | null
  hint?: string | null
  explanation?: string | null
  difficulty?: string | null
  register?: string | null
}

export interface ListeningVocabulary {
  vocabulary?: Vocabulary | null
}

export const fetchListeningExercise = (exerciseId: number | string) =>
  getRecord<ListeningExercise>(
    path`/listening/exercises/${exerciseId}`,
    'Error fetching listening exercise:',
  )

export const fetchListeningSubtitles = (exerciseId: number | string) =>
  getList<ListeningSubtitle>(
    path`/listening/exercises/${exerciseId}/subtitles`,
    'Error fetching subtitles by exercise:',
  )

export const fetchListeningVocabularies = (exerciseId: number | string) =>
  getList<ListeningVocabulary>(
    path`/listening/exercises/${exerciseId}/vocabularies`,
    'Error fetching vocabularies by exercise:',
  )
