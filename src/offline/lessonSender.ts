import { mayHaveSucceeded, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { wait } from '@/ui/action'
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

/** How long a lesson waits for the offline copies before it is sent all the same, in milliseconds. */
const maxStoringTime = 2000

/**
 * Lets only one tab send lessons at a time. Browsers support locks only on secure addresses, and
 * refuse them if they may not store anything for this site.
 */
function lockOtherTabs(send: () => Promise<Outcome>): Promise<Outcome> {
  const { locks } = navigator as Partial<Navigator>
  return locks ? locks.request('unsent_progress', send).catch(send) : send()
}

/** Ends when this tab has no more lessons to send. */
let sending: Promise<unknown> = Promise.resolve()

/**
 * Sends a user's waiting lessons in their order. Returns the outcome of the last lesson that was
 * sent.
 */
export function sendUnsentLessons(userId: number): Promise<Outcome> {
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
  const outcome = sending.then(() => lockOtherTabs(sendAll))
  sending = outcome.catch(() => {})
  return outcome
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
  storing = Promise.race([Promise.all([storing, storeInCopy()]), wait(maxStoringTime)])
  return sendUnsentLessons(progress.user_id)
}
