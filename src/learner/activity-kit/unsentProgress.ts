import { statusOf } from '@/api/request'
import { stored } from '@/api/stored'
import { type LessonProgressRecord, createLessonProgress } from './service'

/**
 * Lessons finished while the server could not take them down. They wait in local storage, as a list of
 * what to post, until their learner is online again; another learner's stay untouched.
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

/** What the server has read and refused, it would refuse again. */
const isRefused = (failure: unknown) => [400, 403, 404, 422].includes(statusOf(failure) ?? 0)

/**
 * The server adds up study time. Where it may have counted this lesson and only its answer got lost, the
 * next request carries none: lost seconds are better than invented ones.
 */
function withoutCounted(progress: LessonProgressRecord, failure: unknown): LessonProgressRecord {
  const isUncounted = [401, 429].includes(statusOf(failure) ?? 0) || !navigator.onLine
  return isUncounted ? progress : { ...progress, study_time: 0 }
}

/** Tells whether the record waits now. */
export function keepUnsent(progress: LessonProgressRecord, failure: unknown): boolean {
  if (isRefused(failure)) return false
  keep([...waiting(), withoutCounted(progress, failure)])
  return true
}

function replace(progress: LessonProgressRecord, ...by: LessonProgressRecord[]) {
  const records = waiting()
  const text = JSON.stringify(progress)
  const place = records.findIndex((other) => JSON.stringify(other) === text)
  if (place >= 0) keep(records.toSpliced(place, 1, ...by))
}

async function send(progress: LessonProgressRecord) {
  // The page may close before the answer comes.
  const attempted = { ...progress, study_time: 0 }
  replace(progress, attempted)
  try {
    await createLessonProgress(progress)
    replace(attempted)
  } catch (failure) {
    replace(attempted, ...(isRefused(failure) ? [] : [withoutCounted(progress, failure)]))
  }
}

export async function sendUnsent(userId: number): Promise<void> {
  const sendAll = async () => {
    for (const progress of waiting()) if (progress.user_id === userId) await send(progress)
  }
  // One tab at a time. Only a secure address has locks.
  const { locks } = navigator as Partial<Navigator>
  await (locks ? locks.request(key, sendAll) : sendAll())
}
