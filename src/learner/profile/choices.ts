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

/** Questions whose options come from the server. */
export const choiceLists = ['goals', 'interests', 'style', 'level'] as const
type ChoiceList = (typeof choiceLists)[number]

export type ProfileOptions = Record<ChoiceList, Choice[]>

/** The chosen ids in the order of choosing. `style` and `level` have one id at most. */
export type Choices = Record<ChoiceList, number[]> & { weeklyHours: number }

export const allowsSeveralChoices = (listName: ChoiceList) =>
  listName === 'goals' || listName === 'interests'

/** Loads the options of all questions. If a list fails to load, its fallback or an empty list is used. */
export function useProfileOptions(fallbacks: Partial<ProfileOptions> = {}) {
  // The server sends the names in the learner's language, so a new language loads them again.
  const language = useAuth().user?.native_language
  const loaded = {
    goals: useLoaded(language, fetchGoals),
    interests: useLoaded(language, fetchInterestAreas),
    style: useLoaded(language, fetchLearningStyles),
    level: useLoaded(language, fetchLevels),
  }
  const getOptions = (listName: ChoiceList) =>
    loaded[listName].data?.data ?? fallbacks[listName] ?? []
  return {
    options: Object.fromEntries(
      choiceLists.map((listName) => [listName, getOptions(listName)]),
    ) as ProfileOptions,
    /** True until every list was loaded or has failed. */
    areOptionsLoading: choiceLists.some(
      (listName) => !loaded[listName].data && !loaded[listName].failure,
    ),
    requests: loaded,
  }
}

export function getChoices(profile: LearnerProfile): Choices {
  const { style_id, level_id, weekly_hours } = profile.learner_profile ?? {}
  const { goals, interests } = getChosenOptions(profile)
  return {
    goals: goals.map(({ id }) => id),
    interests: interests.map(({ id }) => id),
    style: style_id ? [style_id] : [],
    level: level_id ? [level_id] : [],
    weeklyHours: weekly_hours ?? 0,
  }
}

/** Returns the chosen options of a saved profile, with their names. */
export function getChosenOptions(profile: LearnerProfile | null): ProfileOptions {
  const { learning_style, level } = profile?.learner_profile ?? {}
  return {
    goals: (profile?.learner_goals ?? []).flatMap(({ goal }) => goal ?? []),
    interests: (profile?.learner_interests ?? []).flatMap(({ interest }) => interest ?? []),
    style: learning_style ? [learning_style] : [],
    level: level ? [level] : [],
  }
}

/** Returns the profile as the server has it after saving these choices. */
export function applyChoices(
  profile: LearnerProfile | null,
  choices: Choices,
  options: ProfileOptions,
): LearnerProfile {
  const previousOptions = getChosenOptions(profile)
  const findChosenOptions = (listName: ChoiceList) => {
    // If the options couldn't be loaded, the profile still contains those that were chosen before.
    const knownOptions = [...options[listName], ...previousOptions[listName]]
    return choices[listName]
      .map((id) => knownOptions.find((option) => option.id === id))
      .filter((option) => option !== undefined)
  }
  return {
    learner_profile: {
      ...profile?.learner_profile,
      style_id: choices.style[0],
      learning_style: findChosenOptions('style')[0],
      level_id: choices.level[0],
      level: findChosenOptions('level')[0],
      weekly_hours: choices.weeklyHours,
    },
    learner_goals: findChosenOptions('goals').map((goal) => ({ goal_id: goal.id, goal })),
    learner_interests: findChosenOptions('interests').map((interest) => ({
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
