import { mayHaveSucceeded, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { courseService } from './courseService'
import { courseState } from './courseStore'
import {
  type LessonProgressRecord,
  type UnsentLesson,
  addUnsentLesson,
  countSentLesson,
  createLessonProgress,
  replaceUnsentLesson,
  getUncountedTime,
  getUnsentLessons,
} from './lessonProgress'

/** With these status codes, the server would refuse the same request again. */
export const isRefused = (failure: unknown) => [400, 403, 404, 422].includes(statusOf(failure) ?? 0)

interface Outcome {
  lesson?: Lesson | null
  failure?: unknown
}

async function sendLesson(unsent: UnsentLesson): Promise<Outcome> {
  // Store this before the request, because the page may close before the response arrives.
  const attempted = { ...unsent, may_have_arrived: true } as const
  replaceUnsentLesson(unsent, attempted)
  try {
    const { counted_before: _, may_have_arrived, ...progress } = unsent
    const serverTotal = may_have_arrived && (await courseService.fetchStudyTime(progress.lesson_id))
    const study_time = getUncountedTime(unsent, serverTotal)
    const { data } = await createLessonProgress({ ...progress, study_time })
    countSentLesson()
    replaceUnsentLesson(attempted) // without a replacement, this removes the lesson
    return { lesson: data }
  } catch (failure) {
    if (isRefused(failure)) {
      replaceUnsentLesson(attempted) // remove the lesson: the server would refuse it again
      void courseService
        .reloadCourseOfLesson(unsent.lesson_id)
        .then(() => courseState.setState(({ refusals }) => ({ refusals: refusals + 1 })))
    } else replaceUnsentLesson(attempted, mayHaveSucceeded(failure) ? attempted : unsent)
    return { failure }
  }
}

/** Sends a user's waiting lessons in their order, and returns the outcome of the last one. */
export async function sendUnsentLessons(userId: number): Promise<Outcome> {
  const token = stored.get(accessTokenKey)
  const sendAll = async () => {
    let outcome: Outcome = {}
    for (const unsent of getUnsentLessons(userId)) {
      // After a user change, the server would record the lesson for the new user.
      if (stored.get(accessTokenKey) !== token) break
      outcome = await sendLesson(unsent)
      // Without a network, the remaining lessons would fail, too.
      if (outcome.failure && statusOf(outcome.failure) === undefined) break
    }
    return outcome
  }
  // The lock lets only one tab send lessons at a time. Browsers support it only on secure
  // addresses.
  const { locks } = navigator as Partial<Navigator>
  return locks ? locks.request('unsent_progress', sendAll) : sendAll()
}

/**
 * Stores a finished lesson and sends it after those that are already waiting. If the request fails,
 * the lesson stays stored, unless the server has refused it.
 */
export async function recordLesson(progress: LessonProgressRecord): Promise<Outcome> {
  addUnsentLesson(progress)
  const counted_before = await courseService.getStoredStudyTime(progress.lesson_id)
  replaceUnsentLesson(progress, { ...progress, counted_before })
  return sendUnsentLessons(progress.user_id)
}
