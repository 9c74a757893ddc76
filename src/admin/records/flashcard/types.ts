import type { StoredTranslations } from '@/admin/kit/translations'
import type { Sentence } from '../sentence/types'
import type { Vocabulary } from '../vocabulary/types'

/** Whether the cards of a set are words or sentences. */
export type FlashcardSetType = 'vocabulary' | 'sentence'

/** A word or a sentence with its position in a set. */
export type InSet<Item> = Item & { pivot?: { order?: number | null; context?: string | null } }

/** A set of flashcards, with the fields that administrators see. */
export interface AdminFlashcardSet {
  id: number
  name: string
  description?: string | null
  type?: FlashcardSetType | null
  lesson_id?: number | null
  /** Path of the stored file. */
  thumbnail?: string | null
  thumbnail_file_id?: number | string | null
  order?: number | null
  is_active?: boolean | null
  translations?: StoredTranslations | null
  /** Only in the response for a single set. */
  vocabularies?: InSet<Vocabulary>[] | null
  sentences?: InSet<Sentence>[] | null
  /** Only in lists. */
  lesson?: { name: string } | null
  vocabulary_count?: number | null
  sentence_count?: number | null
}
