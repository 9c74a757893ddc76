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

/** Tells whether the record waits now. */
export function keepUnsent(progress: LessonProgressRecord, failure: unknown): boolean {
  if (isRefused(failure)) return false
  keep([...waiting(), progress])
  return true
}

let isSending = false

export async function sendUnsent(userId: number) {
  if (isSending) return
  isSending = true
  for (const progress of waiting().filter(({ user_id }) => user_id === userId)) {
    const isSettled = await createLessonProgress(progress).then(() => true, isRefused)
    const sent = JSON.stringify(progress)
    if (isSettled) keep(waiting().filter((other) => JSON.stringify(other) !== sent))
  }
  isSending = false
}
