import type { Data } from '@/api/answers'
import { type Choice, saveLearnerProfile } from '@/session/learnerProfile'

/** The questions answered by choosing from a list that the server offers. */
export const lists = ['goals', 'interests', 'style', 'level'] as const
type List = (typeof lists)[number]

export type Offers = Record<List, Choice[]>

/** The chosen ids of each list in the order of choosing; style and level hold one at most. */
export type Choices = Record<List, number[]> & { weeklyHours: number }

export const takesSeveral = (list: List) => list === 'goals' || list === 'interests'

/** The rows of an offer. `instead` takes their place when the request fails or answers none. */
export async function offered(request: Promise<Partial<Data<Choice[]>>>, instead?: Choice[]) {
  const { data } = await (instead ? request.catch(() => ({ data: instead })) : request)
  return [...(data ?? instead ?? [])] // anything but a list is a failure
}

export const saveChoices = ({ goals, interests, style, level, weeklyHours }: Choices) =>
  saveLearnerProfile({
    style_id: style[0] ?? null,
    level_id: level[0],
    weekly_hours: weeklyHours,
    goals: goals.join(','),
    interests: interests.join(','),
  })
