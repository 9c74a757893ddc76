import { shuffled } from '@/learner/activity-kit/shuffle'

export const learningModes = ['random', 'spaced', 'sequential'] as const
export type LearningMode = (typeof learningModes)[number]

/** What the list's page hands to the study page, in the state of the navigation. */
export interface StudyPlan {
  studyListSlug: string
  studyListTitle: string
  learningMode: LearningMode
  quantity: number
}

export const chosenItems = <T>(
  items: T[],
  { learningMode, quantity }: Pick<StudyPlan, 'learningMode' | 'quantity'>,
): T[] => (learningMode === 'random' ? shuffled(items) : items).slice(0, quantity)
