import type { StoredTranslations } from '@/admin/kit/translations'
import type { Audio } from '../audio/types'

/** A word, with the fields that administrators see. */
export interface Vocabulary {
  id: number
  word: string
  word_vn?: string | null
  /** An explanation of the word. Only some responses contain this field. */
  meaning?: string | null
  word_type?: string | null
  ipa?: string | null
  definition?: string | null
  definition_vn?: string | null
  example?: string | null
  example_vn?: string | null
  notes?: string | null
  level_id?: number | null
  level?: { code?: string | null } | string | null
  categories?: { id: number; name: string }[] | null
  /** Paths of the stored files. */
  image?: string | null
  audio?: string | null
  audio_vn?: string | null
  definition_audio?: string | null
  definition_vn_audio?: string | null
  example_audio?: string | null
  example_vn_audio?: string | null
  audios?: Audio[] | null
  translations?: StoredTranslations | null
}

export const WORD_TYPES = [
  { value: 'noun', label: 'Noun (Danh từ)' },
  { value: 'verb', label: 'Verb (Động từ)' },
  { value: 'adjective', label: 'Adjective (Tính từ)' },
  { value: 'adverb', label: 'Adverb (Trạng từ)' },
  { value: 'preposition', label: 'Preposition (Giới từ)' },
  { value: 'conjunction', label: 'Conjunction (Liên từ)' },
  { value: 'pronoun', label: 'Pronoun (Đại từ)' },
  { value: 'interjection', label: 'Interjection (Thán từ)' },
  { value: 'phrase', label: 'Phrase (Cụm từ)' },
  { value: 'idiom', label: 'Idiom (Thành ngữ)' },
]
