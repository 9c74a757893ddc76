import { toShuffled } from '@/learner/activity-kit/shuffle'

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
