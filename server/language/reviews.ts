import type { Row, Store, Table } from '../store'

export type ItemKind = 'vocabulary' | 'sentence'

/** How well a learner remembered a word or a sentence in the last review. */
export interface Review extends Row {
  user_id: number
  /** The id of the word or sentence. */
  of: number
  /** From 0 to 5. */
  familiarity_level: number
  mastered: boolean
  review_count: number
  reviewed_at: string
}

export const reviews = (store: Store, kind: ItemKind): Table<Review> =>
  store.table(`${kind}_progress`)

export const findReview = (store: Store, kind: ItemKind, userId: number, id: number) =>
  reviews(store, kind).find((row) => row.user_id === userId && row.of === id)

/** Mastered words and sentences are never reviewed again. */
export const isMastered = (store: Store, kind: ItemKind, userId: number, id: number) =>
  Boolean(findReview(store, kind, userId, id)?.mastered)
