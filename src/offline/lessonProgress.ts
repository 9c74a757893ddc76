import type { Data } from '@/api/answers'
import { path, post, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { spliced } from '@/ui/spliced'

export interface StudiedItem {
  id: number
  status: 'known' | 'unknown'
  /** Milliseconds since 1970. */
  timestamp: number
  type: string
}

export interface LessonProgressRecord {
  user_id: number
  lesson_id: number | string
  /** Whole seconds. */
  study_time: number
  completed: 0 | 1
  task_id?: number | null
  studied_items?: StudiedItem[]
}

/** Answers the lesson, which becomes the one that the user opened last. */
export const createLessonProgress = (progress: LessonProgressRecord) =>
  post<Data<Lesson | null>>(path`/lessons-progress`, 'Error creating lesson:', progress, {
    headers: { 'Content-Type': 'multipart/form-data' },
  })

/**
 * Finished lessons wait in local storage, as a list of what to post, until the server has taken them down.
 * They leave in their order; another learner's stay untouched.
 */
const key = 'unsent_progress'

function waiting(): LessonProgressRecord[] {
  try {
    return JSON.parse(stored.get(key) ?? '[]')
  } catch {
    return []
  }
}
const keep = (records: LessonProgressRecord[]) => stored.set(key, JSON.stringify(records))

export const unsentLessons = (userId?: number) =>
  waiting().filter((progress) => progress.user_id === userId)

let sent = 0
/** Grows with every lesson that the server takes down: an answer asked for before may lack it. */
export const sentLessons = () => sent

/** What the server has read and refused, it would refuse again. */
export const isRefused = (failure: unknown) => [400, 403, 404, 422].includes(statusOf(failure) ?? 0)

/**
 * The server adds up study time. Where it may have counted this lesson and only its answer got lost, the
 * next request carries none: lost seconds are better than invented ones.
 */
function withoutCounted(progress: LessonProgressRecord, failure: unknown): LessonProgressRecord {
  const isUncounted = [401, 429].includes(statusOf(failure) ?? 0) || !navigator.onLine
  return isUncounted ? progress : { ...progress, study_time: 0 }
}

function replace(progress: LessonProgressRecord, ...by: LessonProgressRecord[]) {
  const records = waiting()
  const text = JSON.stringify(progress)
  const place = records.findIndex((other) => JSON.stringify(other) === text)
  if (place >= 0) keep(spliced(records, place, 1, ...by))
}

interface Outcome {
  lesson?: Lesson | null
  failure?: unknown
}

async function send(progress: LessonProgressRecord): Promise<Outcome> {
  // The page may close before the answer comes.
  const attempted = { ...progress, study_time: 0 }
  replace(progress, attempted)
  try {
    const { data } = await createLessonProgress(progress)
    sent += 1
    replace(attempted)
    return { lesson: data }
  } catch (failure) {
    replace(attempted, ...(isRefused(failure) ? [] : [withoutCounted(progress, failure)]))
    return { failure }
  }
}

/** Gives what became of the last one. */
export async function sendUnsent(userId: number): Promise<Outcome> {
  const token = stored.get(accessTokenKey)
  const sendAll = async () => {
    let outcome: Outcome = {}
    for (const progress of unsentLessons(userId)) {
      // Under the next learner's token they would be recorded for that one.
      if (stored.get(accessTokenKey) !== token) break
      outcome = await send(progress)
      // Without a network the others would fare no better.
      if (outcome.failure && statusOf(outcome.failure) === undefined) break
    }
    return outcome
  }
  // One tab at a time. Only a secure address has locks.
  const { locks } = navigator as Partial<Navigator>
  return locks ? locks.request(key, sendAll) : sendAll()
}

/** Records a finished lesson after those that wait already. Unless it is refused, a failure leaves it waiting. */
export function recordLesson(progress: LessonProgressRecord): Promise<Outcome> {
  keep([...waiting(), progress])
  return sendUnsent(progress.user_id)
}
