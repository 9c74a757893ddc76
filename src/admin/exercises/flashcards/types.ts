import type { Tone } from '@/admin/kit/parts'
import type { FlashcardSetType } from '@/admin/records/flashcard/types'

export const SET_TYPES: Record<FlashcardSetType, { label: string; tone: Tone }> = {
  vocabulary: { label: 'Từ vựng', tone: 'blue' },
  sentence: { label: 'Câu', tone: 'purple' },
}

/** How well a learner knows a word or a sentence: 0 is unknown, 5 is mastered. */
export type FamiliarityLevel = 0 | 1 | 2 | 3 | 4 | 5

/** A learner's progress with one word or sentence of a set. */
export interface FlashcardProgress {
  id: number
  user: { id: number; name: string; email: string }
  /** Missing if the item is a sentence. */
  vocabulary?: { word: string; meaning?: string | null } | null
  familiarity_level: FamiliarityLevel
  review_count: number
  next_review_at?: string | null
}
