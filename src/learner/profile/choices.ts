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
export const choiceLists = ['goals', 'interests', 'style', 'level'] as const
type List = (typeof choiceLists)[number]

export type ProfileOptions = Record<List, Choice[]>

/** The chosen ids of each list in the order of choosing; style and level hold one at most. */
export type Choices = Record<List, number[]> & { weeklyHours: number }

export const allowsSeveral = (list: List) => list === 'goals' || list === 'interests'

/** What can be chosen. Each list comes by itself: one that fails is empty, or `instead` stands in for it. */
export function useProfileOptions(fallbacks: Partial<ProfileOptions> = {}) {
  // The names come in the learner's language.
  const language = useAuth().user?.native_language
  const loaded = {
    goals: useLoaded(language, fetchGoals),
    interests: useLoaded(language, fetchInterestAreas),
    style: useLoaded(language, fetchLearningStyles),
    level: useLoaded(language, fetchLevels),
  }
  const getOptions = (list: List) => loaded[list].data?.data ?? fallbacks[list] ?? []
  return {
    options: Object.fromEntries(
      choiceLists.map((list) => [list, getOptions(list)]),
    ) as ProfileOptions,
    /** Until each list has come or failed once. */
    isLoading: choiceLists.some((list) => !loaded[list].data && !loaded[list].failure),
    isMissing: (list: List) => !loaded[list].data,
  }
}

export function getChoices(profile: LearnerProfile): Choices {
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
export function getChosenRecords(profile: LearnerProfile | null): ProfileOptions {
  const { learning_style, level } = profile?.learner_profile ?? {}
  return {
    goals: (profile?.learner_goals ?? []).map(({ goal }) => goal),
    interests: (profile?.learner_interests ?? []).map(({ interest }) => interest),
    style: learning_style ? [learning_style] : [],
    level: level ? [level] : [],
  }
}

/** A profile as it is once these choices are saved. */
export function applyChoices(
  profile: LearnerProfile | null,
  choices: Choices,
  options: ProfileOptions,
): LearnerProfile {
  const previousRecords = getChosenRecords(profile)
  const findRecords = (list: List) =>
    choices[list].flatMap(
      (id) => [...options[list], ...previousRecords[list]].find((choice) => choice.id === id) ?? [],
    )
  const [[learning_style], [level]] = [findRecords('style'), findRecords('level')]
  return {
    learner_profile: {
      ...profile?.learner_profile,
      style_id: choices.style[0],
      learning_style,
      level_id: choices.level[0],
      level,
      weekly_hours: choices.weeklyHours,
    },
    learner_goals: findRecords('goals').map((goal) => ({ goal_id: goal.id, goal })),
    learner_interests: findRecords('interests').map((interest) => ({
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
