import type { Translated } from '@/records/course'
import { blockingRequest, get, getList, path, post } from '@/api/request'
import { type Data, toArray } from '@/api/responses'

/** An option in the profile form, from one of the server's lists. */
export interface Choice {
  id: number
  name: string
  description?: string | null
  translations?: Translated | null
}

export interface Level extends Choice {
  /** The short name of the level, such as A1. */
  code?: string | null
}
export type Goal = Choice
export type InterestArea = Choice
export type LearningStyle = Choice

export interface LearnerProfile {
  learner_profile?: {
    style_id?: number | null
    level_id?: number | null
    /** Fractions are allowed. */
    weekly_hours?: number | null
    reason_text?: string | null
    learning_style?: LearningStyle | null
    level?: Level | null
  } | null
  /** `goal` and `interest` are null if an administrator has deleted them. */
  learner_goals?: { goal_id: number; goal: Goal | null }[] | null
  learner_interests?: { interest_id: number; interest: InterestArea | null }[] | null
}

export const fetchLevels = () => getList<Level>(path`/levels`, 'Error fetching levels:')

export const fetchGoals = () => getList<Goal>(path`/goals`, 'Error fetching goals:')

export const fetchInterestAreas = () =>
  getList<InterestArea>(path`/interest-areas`, 'Error fetching interest areas:')

/** Unlike an empty list, a missing list stays undefined. The profile then offers built-in styles. */
export async function fetchLearningStyles() {
  const { data } = await get<Partial<Data<LearningStyle[] | null>>>(
    path`/learning-styles`,
    'Error fetching learning styles:',
  )
  return { data: data ? toArray(data) : undefined }
}

export const fetchMyLearnerProfile = (options?: { requireFresh: boolean }) =>
  get<LearnerProfile>(
    path`/learner-profile/my-profile`,
    'Error fetching learner profile:',
    undefined,
    options,
  )

interface ProfileChoices {
  style_id?: number | null
  level_id?: number | null
  weekly_hours?: number
  /** Ids joined by commas. */
  goals: string
  interests: string
}

/**
 * Replaces the whole profile. The server requires a level and a study time, so 1 is sent if either
 * is missing.
 */
export const saveLearnerProfile = ({
  style_id,
  level_id,
  weekly_hours,
  goals,
  interests,
}: ProfileChoices) =>
  post(
    path`/learner-profile`,
    'Error updating learner profile:',
    {
      style_id,
      level_id: level_id || 1,
      weekly_hours: weekly_hours || 1,
      goals,
      interests,
    },
    blockingRequest,
  )
