import { mayHaveSucceeded, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { courseService } from './courseService'
import { courseState } from './courseStore'
import {
  type LessonProgressRecord,
  type UnsentLesson,
  addUnsentLesson,
  changeUnsentLesson,
  createLessonProgress,
  getUncountedTime,
  getUnsentLessons,
  removeUnsentLesson,
} from './lessonProgress'

/** With these status codes, the server would refuse the same request again. */
export const isRefused = (failure: unknown) => [400, 403, 404, 422].includes(statusOf(failure) ?? 0)

interface Outcome {
  lesson?: Lesson | null
  failure?: unknown
}

async function sendLesson(lesson: UnsentLesson, token: string | null): Promise<Outcome> {
  const { course_id, counted_before: _, finished_at: __, may_have_arrived, ...progress } = lesson
  try {
    const study_time = may_have_arrived
      ? getUncountedTime(lesson, await courseService.fetchStudyTime(lesson.lesson_id, course_id))
      : progress.study_time
    // After a user change, the server would record the lesson for the new user.
    if (stored.get(accessTokenKey) !== token) return {}
    // Store this before the request, because the page may close before the response arrives.
    changeUnsentLesson(lesson, { may_have_arrived: true })
    const { data } = await createLessonProgress({ ...progress, study_time })
    courseService.savedChangeCount += 1
    removeUnsentLesson(lesson)
    return { lesson: data }
  } catch (failure) {
    if (isRefused(failure)) {
      removeUnsentLesson(lesson) // the server would refuse it again
      void courseService
        .reloadCourseOfLesson(lesson.lesson_id)
        .then(() => courseState.setState(({ refusals }) => ({ refusals: refusals + 1 })))
    } else if (!mayHaveSucceeded(failure)) {
      changeUnsentLesson(lesson, { may_have_arrived }) // this request can't have arrived
    }
    return { failure }
  }
}

/**
 * Ends when all finished lessons are in the offline copies. A lesson that is sent earlier lacks
 * `counted_before`, so nobody could tell whether the server has counted it.
 */
let storing: Promise<unknown> = Promise.resolve()

/**
 * Sends a user's waiting lessons in their order. Returns the outcome of the last lesson that was
 * sent.
 */
export async function sendUnsentLessons(userId: number): Promise<Outcome> {
  const token = stored.get(accessTokenKey)
  const sendAll = async () => {
    await storing
    let lastOutcome: Outcome = {}
    for (const lesson of getUnsentLessons(userId)) {
      lastOutcome = await sendLesson(lesson, token)
      const { failure } = lastOutcome
      const hasNoResponse = failure && statusOf(failure) === undefined
      if (hasNoResponse) break // without a network, the remaining lessons would fail, too
    }
    return lastOutcome
  }
  // The lock lets only one tab send lessons at a time. Browsers support it only on secure
  // addresses.
  const { locks } = navigator as Partial<Navigator>
  return locks ? locks.request('unsent_progress', sendAll) : sendAll()
}

/**
 * Stores a finished lesson, also in the offline copy of its course, and sends it after those that
 * are already waiting. If the request fails, the lesson stays stored, unless the server has refused
 * it.
 */
export async function saveLessonResult(progress: LessonProgressRecord): Promise<Outcome> {
  const lesson = addUnsentLesson(progress)
  const storeInCopy = async () =>
    changeUnsentLesson(lesson, await courseService.rememberLesson(progress))
  storing = Promise.all([storing, storeInCopy()])
  return sendUnsentLessons(progress.user_id)
}
