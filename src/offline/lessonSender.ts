import { mayHaveSucceeded, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { courseService } from './courseService'
import { courseState } from './courseStore'
import {
  type LessonProgressRecord,
  type UnsentLesson,
  addUnsent,
  countSent,
  createLessonProgress,
  replaceUnsent,
  uncountedTime,
  unsentLessons,
} from './lessonProgress'

/** What the server has read and refused, it would refuse again. */
export const isRefused = (failure: unknown) => [400, 403, 404, 422].includes(statusOf(failure) ?? 0)

interface Outcome {
  lesson?: Lesson | null
  failure?: unknown
}

async function send(unsent: UnsentLesson): Promise<Outcome> {
  // The page may close before the answer comes.
  const attempted = { ...unsent, may_have_arrived: true } as const
  replaceUnsent(unsent, attempted)
  try {
    const { counted_before: _, may_have_arrived, ...progress } = unsent
    const counted = may_have_arrived && (await courseService.fetchStudyTime(progress.lesson_id))
    const study_time = uncountedTime(unsent, counted)
    const { data } = await createLessonProgress({ ...progress, study_time })
    countSent()
    replaceUnsent(attempted)
    return { lesson: data }
  } catch (failure) {
    if (isRefused(failure)) {
      replaceUnsent(attempted)
      void courseService
        .renewLesson(unsent.lesson_id)
        .then(() => courseState.setState(({ refusals }) => ({ refusals: refusals + 1 })))
    } else replaceUnsent(attempted, mayHaveSucceeded(failure) ? attempted : unsent)
    return { failure }
  }
}

/** Gives what became of the last one. */
export async function sendUnsent(userId: number): Promise<Outcome> {
  const token = stored.get(accessTokenKey)
  const sendAll = async () => {
    let outcome: Outcome = {}
    for (const unsent of unsentLessons(userId)) {
      // Under the next learner's token they would be recorded for that one.
      if (stored.get(accessTokenKey) !== token) break
      outcome = await send(unsent)
      // Without a network the others would fare no better.
      if (outcome.failure && statusOf(outcome.failure) === undefined) break
    }
    return outcome
  }
  // One tab at a time. Only a secure address has locks.
  const { locks } = navigator as Partial<Navigator>
  return locks ? locks.request('unsent_progress', sendAll) : sendAll()
}

/** Records a finished lesson after those that wait already. Unless it is refused, a failure leaves it waiting. */
export async function recordLesson(progress: LessonProgressRecord): Promise<Outcome> {
  addUnsent(progress)
  const counted_before = await courseService.knownStudyTime(progress.lesson_id)
  replaceUnsent(progress, { ...progress, counted_before })
  return sendUnsent(progress.user_id)
}
