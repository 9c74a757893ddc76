import type { Data } from '@/api/answers'
import { get, path } from '@/api/request'

interface Vocabulary {
  id: number
  word: string
  word_vn?: string | null
  word_type?: string | null
  ipa?: string | null
  /** Stored paths. */
  image?: string | null
  audio?: string | null
  example?: string | null
  example_vn?: string | null
  is_favorite?: boolean
  translations?: { word?: string; example?: string } | null
}

interface Sentence {
  id: number
  name: string
  translate_vn?: string | null
  ipa?: string | null
  image?: string | null
  audio?: string | null
  is_favorite?: boolean
  translations?: { name?: string } | null
}

export interface FlashcardSet {
  id: number
  name: string
  /** In the learner's language. */
  translations?: { name?: string } | null
  /** Sets without one hold words. */
  type?: 'vocabulary' | 'sentence' | null
  lesson_id?: number | null
  /** Items in playing order. One whose word or sentence is gone has none. */
  flashcard_vocabularies?: { vocabulary?: Vocabulary | null }[]
  flashcard_sentences?: { sentence?: Sentence | null }[]
}

export const fetchFlashcard = (id: string) =>
  get<Data<FlashcardSet | null>>(path`/flashcards/${id}`, 'Error fetching flashcard:')
