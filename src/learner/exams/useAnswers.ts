import { useRef, useState } from 'react'
import { loadWithCacheInfo } from '@/api/cachedResponses'
import { statusOf, withTimeout } from '@/api/request'
import type { ExamQuestion } from '@/records/exam'
import { createSameUserCheck } from '@/session/userChange'
import { useStableCallback } from '@/ui/action'
import { fetchExamAttemptQuestions, submitExamAnswer } from './service'
import { deleteStoredAnswers, readStoredAnswers, storeAnswer } from './storedAnswers'
import type { ExamAnswer, StoredAnswer } from './types'

/**
 * Whether the server would refuse the same request again. After other errors, a retry can succeed, for example when the
 * learner has signed in again.
 */
export function isFinalRefusal(failure: unknown) {
  const status = statusOf(failure) ?? 0
  return status >= 400 && status < 500 && ![401, 408, 429].includes(status)
}

/** After this time, an exam is handed in without the answers that still can't be sent. */
const maxRetryTime = 60_000
/** After a longer pause between two tries to hand in, the failures are counted anew: the server may work again. */
const maxPauseBetweenTries = 120_000

/**
 * The latest request for each question. Requests for the same question wait for each other, because the
 * server keeps the answer that arrives last. The map isn't part of the page's state, because the requests
 * continue when the learner leaves the exam.
 */
const latestRequests = new Map<number, Promise<unknown>>()

/**
 * Holds the learner's answers and sends them. Until the server accepts an answer, it stays with its question, also after
 * the page was reloaded.
 */
export function useAnswers(attemptId: number, questions: ExamQuestion[]) {
  const [answers, setAnswers] = useState<Record<number, ExamAnswer>>({})
  const [unsent, setUnsent] = useState(() => readStoredAnswers(attemptId))
  const [isSending, setSending] = useState(false)
  const latestUnsent = useRef(unsent)
  const [isSameUser] = useState(createSameUserCheck)
  /** The times at which handing in failed because an answer couldn't be sent. */
  const failedHandInTimes = useRef<number[]>([])

  const updateUnsent = (questionId: number, answer: StoredAnswer) => {
    latestUnsent.current = { ...latestUnsent.current, [questionId]: answer }
    setUnsent(latestUnsent.current)
    // A request can end after the learner has signed out.
    if (isSameUser()) storeAnswer(attemptId, questionId, answer)
  }
  /**
   * Sends the unsent answer to this question, unless it's incomplete. With `isInBackground`, it sends only an
   * answer that couldn't be sent before and wasn't changed since. If the learner changes the answer during
   * the request, the change stays.
   */
  function sendAnswer(questionId: number, { isInBackground = false } = {}) {
    const previousRequest = Promise.allSettled([latestRequests.get(questionId)])
    const request = previousRequest.then(async () => {
      const answer = latestUnsent.current[questionId]
      if (!answer?.payload || (isInBackground && !answer.hasFailed)) return
      const { data } = await submitExamAnswer(attemptId, questionId, answer.payload)
      if (isInBackground && latestUnsent.current[questionId] !== answer) return
      updateUnsent(questionId, { hasAcceptedAnswer: true })
      setAnswers((old) => ({ ...old, [questionId]: data }))
    })
    latestRequests.set(questionId, request)
    return request
  }
  /** Whether the server has accepted an answer to this question, which another tab may have sent. */
  const hasAcceptedAnswer = (questionId: number) =>
    readStoredAnswers(attemptId)[questionId]?.hasAcceptedAnswer
  /** Whether the answer was a recording that the server hasn't accepted before a reload of the page. */
  const isRecordingLost = (questionId: number) => {
    const { hasFailed, payload } = latestUnsent.current[questionId] ?? {}
    return hasFailed && !payload && !hasAcceptedAnswer(questionId)
  }
  /** Returns the ids of the questions whose answers weren't accepted, with the errors. */
  async function sendAllUnsent(options?: { isInBackground: boolean }) {
    const questionIds = Object.keys(latestUnsent.current)
      .map(Number)
      .filter((id) => latestUnsent.current[id]!.hasAcceptedAnswer || !hasAcceptedAnswer(id))
    const results = await Promise.allSettled(questionIds.map((id) => sendAnswer(id, options)))
    return results.flatMap((result, i) =>
      result.status === 'rejected' ? { id: questionIds[i]!, failure: result.reason } : [],
    )
  }
  const keep = useStableCallback((questionId: number, answer: StoredAnswer) => {
    if (answers[questionId]) return // a recording that ended late
    const canBeSkipped = latestUnsent.current[questionId]?.canBeSkipped
    // Without a payload, handing in the exam doesn't replace the accepted answer with this draft.
    const newFields = hasAcceptedAnswer(questionId)
      ? { payload: undefined, hasAcceptedAnswer: true }
      : {}
    updateUnsent(questionId, { ...answer, canBeSkipped, ...newFields })
  })
  async function isServerReachable() {
    const load = loadWithCacheInfo(() => fetchExamAttemptQuestions(attemptId))
    const result = await withTimeout(load).catch(() => undefined)
    return result?.isCached === false
  }

  return {
    answers,
    unsent,
    isSending,
    /** Keeps a changed answer until the learner submits it or hands in the exam. */
    keep,
    /** Throws if the server didn't accept the answer, which then stays in `unsent`. */
    async submit(questionId: number, answer: StoredAnswer) {
      updateUnsent(questionId, answer)
      setSending(true)
      try {
        await sendAnswer(questionId)
        // The server can be reached again, so send the older answers, too.
        void sendAllUnsent({ isInBackground: true })
      } catch (failure) {
        updateUnsent(questionId, {
          ...latestUnsent.current[questionId]!,
          hasFailed: true,
          canBeSkipped: statusOf(failure) === undefined || isFinalRefusal(failure),
        })
        throw failure
      } finally {
        setSending(false)
      }
    },
    /**
     * Sends the unsent answers, and throws if a retry may still succeed. If the server refuses an answer or has failed
     * several times, the function returns a message that names the missing answers instead, so that a single answer
     * can't keep the exam from being handed in.
     */
    async sendUnsentBeforeHandIn() {
      const pause = Date.now() - (failedHandInTimes.current.at(-1) ?? 0)
      if (pause > maxPauseBetweenTries) failedHandInTimes.current = []
      const rejectedAnswers = await sendAllUnsent()
      const failures = rejectedAnswers
        .map(({ failure }) => failure)
        .filter((failure) => !isFinalRefusal(failure))
      const isServerBusy = failures.some((failure) =>
        [408, 429, 503].includes(statusOf(failure) ?? 0),
      )
      const hasNoResponse = failures.some((failure) => statusOf(failure) === undefined)
      const isNetworkDown = hasNoResponse && !(await isServerReachable())
      if (!failures.length || isServerBusy || isNetworkDown) failedHandInTimes.current = []
      const questionNumbers = questions.flatMap((question, index) =>
        rejectedAnswers.some(({ id }) => id === question.id) || isRecordingLost(question.id)
          ? index + 1
          : [],
      )
      if (!questionNumbers.length) return undefined
      const message = `Không thể gửi câu trả lời của câu hỏi ${questionNumbers.join(', ')}.`
      if (!failures.length) return message
      const now = Date.now()
      failedHandInTimes.current.push(now)
      if (
        failedHandInTimes.current.length < 3 ||
        now - failedHandInTimes.current[0]! < maxRetryTime
      ) {
        throw new Error(`${message} Vui lòng thử lại.`, { cause: failures[0] })
      }
      // The exam is now handed in without these answers. If that request fails too, the cause is the network and not
      // one particular answer, so start counting the failures again.
      failedHandInTimes.current = []
      return message
    },
    clearUnsent: () => deleteStoredAnswers(attemptId),
  }
}
