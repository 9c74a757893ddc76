import { path, getRecord } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

export interface FlashcardSet {
  id: number
  name: string
  /** In the learner's language. */
  translations?: { name?: string | null } | null
  /** Sets without one hold words. */
  type?: 'vocabulary' | 'sentence' | null
  lesson_id?: number | null
  /** Items in playing order. One whose word or sentence is gone has none. */
  flashcard_vocabularies?: { vocabulary?: StudiedVocabulary | null }[]
  flashcard_sentences?: { sentence?: StudiedSentence | null }[]
}

export const fetchFlashcard = (id: string) =>
  getRecord<FlashcardSet>(path`/flashcards/${id}`, 'Error fetching flashcard:')
