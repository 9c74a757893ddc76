import type { StoredTranslations } from '@/admin/kit/translations'
import type { Audio } from '../audio/types'

/** A sentence, with the fields that administrators see. */
export interface Sentence {
  id: number
  name: string
  ipa?: string | null
  translate_vn?: string | null
  /** A code from "A1" to "C2". */
  level?: string | null
  /** Paths of the stored files. */
  image?: string | null
  audio?: string | null
  audio_vn?: string | null
  audios?: Audio[] | null
  is_active?: boolean | null
  translations?: StoredTranslations | null
}

export interface SentenceListQuery {
  search?: string
  /** A code from "A1" to "C2". */
  level?: string
  topic?: string | number
  page?: number
  limit?: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
  display_option?: string
}

export const SENTENCE_DISPLAY_OPTIONS = [
  'all',
  'no_audio',
  'no_ipa',
  'no_translation',
  'no_topic',
  'no_level',
  'is_active',
  'not_active',
] as const
