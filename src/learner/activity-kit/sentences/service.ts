import { getList, path, getRecord } from '@/api/request'
import type { Vocabulary } from '../vocabulary'

export interface ListeningExercise {
  id: number
  title: string
  /** Texts in the learner's language. */
  translations?: { title?: string | null; subtitle?: string | null } | null
  /** Path of the whole recording in the file storage. */
  audio?: string | null
  /** The whole text, with one sentence per line. */
  subtitle?: string | null
  subtitle_vn?: string | null
  lesson_id?: number | null
  vocabularies?: ListeningVocabulary[] | null
}

/** A sentence with its time in the exercise's recording. */
export interface ListeningSubtitle {
  id: number
  order: number
  /** Seconds from the start of the exercise's recording. */
  start_time: number
  end_time: number
  text_en?: string | null
  /** Used if `text_en` is empty. */
  text?: string | null
  text_vi?: string | null
  ipa?: string | null
  /** Path of the sentence's own recording in the file storage. */
  audio?: string | null
  /** The translation into the learner's language, or a list of accepted English sentences. */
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
