import { path, getRecord } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

export interface FlashcardSet {
  id: number
  name: string
  /** The name in the learner's language. */
  translations?: { name?: string | null } | null
  /** A set without a type contains vocabulary. */
  type?: 'vocabulary' | 'sentence' | null
  lesson_id?: number | null
  /** In playing order. An item has no `vocabulary` or `sentence` when that record was deleted. */
  flashcard_vocabularies?: { vocabulary?: StudiedVocabulary | null }[]
  flashcard_sentences?: { sentence?: StudiedSentence | null }[]
}

export const fetchFlashcard = (id: string) =>
  getRecord<FlashcardSet>(path`/flashcards/${id}`, 'Error fetching flashcard:')
