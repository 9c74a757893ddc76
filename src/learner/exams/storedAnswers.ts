import { stored } from '@/api/stored'
import { currentUser } from '@/session/user'
import type { StoredAnswer } from './types'

/** Older versions used this key without the learner's id. */
const oldKey = (attemptId: number) => `exam_attempt_${attemptId}_answers`
/** Contains the learner's id, because several learners can use the same device. */
const storedAnswersKey = (attemptId: number) => `${oldKey(attemptId)}_${currentUser()?.id}`

export function readStoredAnswers(attemptId: number): Record<number, StoredAnswer> {
  try {
    const answers = stored.get(storedAnswersKey(attemptId)) ?? stored.get(oldKey(attemptId))
    return JSON.parse(answers ?? '{}')
  } catch {
    return {}
  }
}

export function storeAnswer(attemptId: number, questionId: number, answer: StoredAnswer) {
  // A recording can't be stored as JSON. After a reload, its question says that the recording wasn't sent.
  const storableAnswer =
    answer.work instanceof Blob
      ? { hasAcceptedAnswer: answer.hasAcceptedAnswer, hasFailed: true }
      : answer
  const answers = { ...readStoredAnswers(attemptId), [questionId]: storableAnswer }
  const key = storedAnswersKey(attemptId)
  const savedAnswers = stored.getSaved(key)
  stored.set(key, JSON.stringify(answers), savedAnswers ? [savedAnswers] : [])
}

export function deleteStoredAnswers(attemptId: number) {
  stored.remove(storedAnswersKey(attemptId))
  stored.remove(oldKey(attemptId))
}

/** Deletes the unsent answers of all other learners who have used this device. */
export function deleteAnswersOfOthers(userId: number) {
  for (const key of stored.keys()) {
    const isOwn = key.endsWith(`_${userId}`)
    if (/^exam_attempt_\d+_answers/.test(key) && !isOwn) stored.remove(key)
  }
}
