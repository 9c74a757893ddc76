import { stored } from '@/api/stored'
import { toShuffled } from '@/learner/activity-kit/shuffle'
import { currentUser } from '@/session/user'

export const learningModes = ['random', 'spaced', 'sequential'] as const
export type LearningMode = (typeof learningModes)[number]

/** The navigation state that the list's page passes to the study page. */
export interface StudyPlan {
  studyListSlug: string
  studyListTitle: string
  learningMode: LearningMode
  quantity: number
}

export const selectItems = <T>(
  items: T[],
  { learningMode, quantity }: Pick<StudyPlan, 'learningMode' | 'quantity'>,
): T[] => (learningMode === 'random' ? toShuffled(items) : items).slice(0, quantity)

/** Contains the learner's id, because several learners can use the same device. */
const lastItemKey = (slug: string) => `study_list_${slug}_last_item_${currentUser()?.id}`

/** Stores the last item that the learner has answered while studying the list in order. */
export const storeLastItem = (slug: string, itemId: number) =>
  stored.set(lastItemKey(slug), String(itemId))

/** Returns the items after the stored one. After the last item, the list starts again. */
export function getNextItems<T extends { id: number }>(slug: string, items: T[]): T[] {
  const lastId = stored.get(lastItemKey(slug))
  const nextItems = items.slice(items.findIndex(({ id }) => String(id) === lastId) + 1)
  return nextItems.length > 0 ? nextItems : items
}
