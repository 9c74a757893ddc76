import { useAuth } from '@/session/AuthProvider'
import {
  type Choice,
  type LearnerProfile,
  fetchGoals,
  fetchInterestAreas,
  fetchLearningStyles,
  fetchLevels,
  saveLearnerProfile,
} from '@/session/learnerProfile'
import { useLoaded } from '@/ui/useLoaded'

/** The questions answered by choosing from a list that the server offers. */
export const lists = ['goals', 'interests', 'style', 'level'] as const
type List = (typeof lists)[number]

export type Offers = Record<List, Choice[]>

/** The chosen ids of each list in the order of choosing; style and level hold one at most. */
export type Choices = Record<List, number[]> & { weeklyHours: number }

export const takesSeveral = (list: List) => list === 'goals' || list === 'interests'

/** What can be chosen. Each list comes by itself: one that fails is empty, or `instead` stands in for it. */
export function useOffers(instead: Partial<Offers> = {}) {
  // The names come in the learner's language.
  const language = useAuth().user?.native_language
  const loaded = {
    goals: useLoaded(language, fetchGoals),
    interests: useLoaded(language, fetchInterestAreas),
    style: useLoaded(language, fetchLearningStyles),
    level: useLoaded(language, fetchLevels),
  }
  const readRows = (list: List) => loaded[list].data?.data ?? instead[list] ?? []
  return {
    offers: Object.fromEntries(lists.map((list) => [list, readRows(list)])) as Offers,
    /** Until each list has come or failed once. */
    isLoading: lists.some((list) => !loaded[list].data && !loaded[list].failure),
    isMissing: (list: List) => !loaded[list].data,
  }
}

export function choicesOf(profile: LearnerProfile): Choices {
  const { style_id, level_id, weekly_hours } = profile.learner_profile ?? {}
  return {
    goals: (profile.learner_goals ?? []).map(({ goal_id }) => goal_id),
    interests: (profile.learner_interests ?? []).map(({ interest_id }) => interest_id),
    style: style_id ? [style_id] : [],
    level: level_id ? [level_id] : [],
    weeklyHours: weekly_hours ?? 0,
  }
}

/** The records of what is chosen in a profile. */
export function chosenIn(profile: LearnerProfile | null): Offers {
  const { learning_style, level } = profile?.learner_profile ?? {}
  return {
    goals: (profile?.learner_goals ?? []).map(({ goal }) => goal),
    interests: (profile?.learner_interests ?? []).map(({ interest }) => interest),
    style: learning_style ? [learning_style] : [],
    level: level ? [level] : [],
  }
}

/** A profile as it is once these choices are saved. */
export function withChoices(
  profile: LearnerProfile | null,
  choices: Choices,
  offers: Offers,
): LearnerProfile {
  const chosen = chosenIn(profile)
  const recordsOf = (list: List) =>
    choices[list].flatMap(
      (id) => [...offers[list], ...chosen[list]].find((choice) => choice.id === id) ?? [],
    )
  const [[learning_style], [level]] = [recordsOf('style'), recordsOf('level')]
  return {
    learner_profile: {
      ...profile?.learner_profile,
      style_id: choices.style[0],
      learning_style,
      level_id: choices.level[0],
      level,
      weekly_hours: choices.weeklyHours,
    },
    learner_goals: recordsOf('goals').map((goal) => ({ goal_id: goal.id, goal })),
    learner_interests: recordsOf('interests').map((interest) => ({
      interest_id: interest.id,
      interest,
    })),
  }
}

export const saveChoices = ({ goals, interests, style, level, weeklyHours }: Choices) =>
  saveLearnerProfile({
    style_id: style[0] ?? null,
    level_id: level[0],
    weekly_hours: weeklyHours,
    goals: goals.join(','),
    interests: interests.join(','),
  })
