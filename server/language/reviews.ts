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

/**
 * Returns the ids of the words or sentences to review. Mastered ones are never reviewed again. The others come in the
 * order of their last review, so that a learner who always forgets the same ten also gets the rest.
 */
export function dueForReview(store: Store, kind: ItemKind, userId: number, ids: number[]) {
  const ownReviews = reviews(store, kind).filter((row) => row.user_id === userId)
  const reviewById = new Map(ownReviews.map((row) => [row.of, row]))
  const lastReview = (id: number) => reviewById.get(id)?.reviewed_at ?? ''
  return ids
    .filter((id) => !reviewById.get(id)?.mastered)
    .toSorted((a, b) => lastReview(a).localeCompare(lastReview(b)))
}
