import { get, getList, path, post } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

/** A word that is due for review. The server decides when words are due. */
export interface VocabularyProgress {
  /** Missing if the word was deleted. */
  vocabulary?: StudiedVocabulary | null
  is_favorite?: boolean | null
}
export interface SentenceProgress {
  sentence?: StudiedSentence | null
}

export interface ReviewGrade {
  state: 'known' | 'unknown'
  /** From 0 to 5. */
  familiarity_level: number
  mastered: boolean
}

/** `rememberedLevel` is the familiarity level to save if the learner remembered the card. */
export function createGrade(isRemembered: boolean, rememberedLevel: 4 | 5): ReviewGrade {
  const familiarity_level = isRemembered ? rememberedLevel : 1
  return {
    state: isRemembered ? 'known' : 'unknown',
    familiarity_level,
    mastered: familiarity_level >= 4,
  }
}

/** The session waits until an answer is saved. After the timeout, the learner can answer the card again. */
const saveOptions = { timeout: 10_000 }

export const fetchVocabularyProgressStats = () =>
  get(path`/vocabulary-progress/stats/user`, 'Error fetching vocabulary stats:')
export const fetchVocabularyReviewList = (limit = 10) =>
  getList<VocabularyProgress>(
    path`/vocabulary-progress/review/list`,
    'Error fetching review list:',
    { limit },
  )
export const saveVocabularyProgress = (grade: ReviewGrade & { vocabulary_id: number }) =>
  post(path`/vocabulary-progress`, 'Error updating vocabulary progress:', grade, saveOptions)

export const fetchSentenceProgressStats = () =>
  get(path`/sentence-progress/stats/user`, 'Error fetching sentence stats:')
export const fetchSentenceReviewList = (limit = 10) =>
  getList<SentenceProgress>(
    path`/sentence-progress/review/list`,
    'Error fetching sentence review list:',
    { limit },
  )
export const saveSentenceProgress = (grade: ReviewGrade & { sentence_id: number }) =>
  post(path`/sentence-progress`, 'Error updating sentence progress:', grade, saveOptions)
