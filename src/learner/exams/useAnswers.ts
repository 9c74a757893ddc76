import { useRef, useState } from 'react'
import { statusOf } from '@/api/request'
import { stored } from '@/api/stored'
import type { ExamQuestion } from '@/records/exam'
import { submitExamAnswer } from './service'
import type { ExamAnswer, UnsentAnswer } from './types'

type UnsentAnswers = Record<number, UnsentAnswer>

const unsentAnswersKey = (attemptId: number) => `exam_attempt_${attemptId}_answers`

function readUnsentAnswers(attemptId: number): UnsentAnswers {
  try {
    return JSON.parse(stored.get(unsentAnswersKey(attemptId)) ?? '{}')
  } catch {
    return {}
  }
}

/** Skips recordings, because form data can't be stored as JSON. */
function storeUnsentAnswers(attemptId: number, unsent: UnsentAnswers) {
  const storableAnswers = Object.entries(unsent).filter(
    ([, { payload }]) => !(payload instanceof FormData),
  )
  if (!storableAnswers.length) return stored.remove(unsentAnswersKey(attemptId))
  stored.set(unsentAnswersKey(attemptId), JSON.stringify(Object.fromEntries(storableAnswers)))
}

/** Whether the server would refuse the same request again. After other errors, a retry can succeed. */
export function isFinalRefusal(failure: unknown) {
  const status = statusOf(failure) ?? 0
  return status >= 400 && status < 500 && ![408, 429].includes(status)
}

/** After this time, an exam is handed in without the answers that still can't be sent. */
const maxRetryTime = 60_000
/** After a longer pause between two tries to hand in, the failures are counted anew: the server may work again. */
const maxPauseBetweenTries = 120_000

/** Sends the learner's answers. Stores unsent ones on the device until the server accepts them. */
export function useAnswers(attemptId: number, questions: ExamQuestion[]) {
  const [answers, setAnswers] = useState<Record<number, ExamAnswer>>({})
  const [unsent, setUnsent] = useState(() => readUnsentAnswers(attemptId))
  const [isSending, setSending] = useState(false)
  const currentRequest = useRef<Promise<unknown>>(undefined)
  const latestUnsent = useRef(unsent)
  /** The times at which handing in failed because an answer couldn't be sent. */
  const failedHandInTimes = useRef<number[]>([])

  const updateUnsent = (newUnsent: UnsentAnswers) => {
    latestUnsent.current = newUnsent
    setUnsent(newUnsent)
    storeUnsentAnswers(attemptId, newUnsent)
  }
  async function sendAnswer(questionId: number) {
    const answer = latestUnsent.current[questionId]
    if (!answer) return
    const { data } = await submitExamAnswer(attemptId, questionId, answer.payload)
    // The learner may have changed the answer during the request.
    if (latestUnsent.current[questionId] !== answer) return
    const { [questionId]: _, ...others } = latestUnsent.current
    updateUnsent(others)
    setAnswers((old) => ({ ...old, [questionId]: data }))
  }
  /** Returns the errors after which a retry can succeed. */
  async function sendAllUnsent() {
    const failures: unknown[] = []
    for (const questionId of Object.keys(latestUnsent.current)) {
      await sendAnswer(Number(questionId)).catch((failure: unknown) => {
        if (!isFinalRefusal(failure)) failures.push(failure)
      })
    }
    return failures
  }

  return {
    answers,
    unsent,
    isSending,
    /** Throws if the server didn't accept the answer, which then stays in `unsent`. */
    async submit(questionId: number, answer: UnsentAnswer) {
      updateUnsent({ ...latestUnsent.current, [questionId]: answer })
      const request = sendAnswer(questionId)
      currentRequest.current = request
      setSending(true)
      try {
        await request
        // The server can be reached again, so send the older answers, too.
        void sendAllUnsent()
      } catch (failure) {
        if (statusOf(failure) === undefined) {
          updateUnsent({
            ...latestUnsent.current,
            [questionId]: { ...answer, foundNoNetwork: true },
          })
        }
        throw failure
      } finally {
        currentRequest.current = undefined
        setSending(false)
      }
    },
    /**
     * Sends the unsent answers, and throws if a retry may still succeed. After several failures, it returns a message
     * that names the missing answers instead, so that a single answer can't keep the exam from being handed in.
     */
    async sendUnsentBeforeHandIn() {
      const pause = Date.now() - (failedHandInTimes.current.at(-1) ?? 0)
      if (pause > maxPauseBetweenTries) failedHandInTimes.current = []
      await currentRequest.current?.catch(() => {})
      const failures = await sendAllUnsent()
      const isServerBusy = failures.some((failure) =>
        [408, 429, 503].includes(statusOf(failure) ?? 0),
      )
      if (!failures.length || isServerBusy || !navigator.onLine) failedHandInTimes.current = []
      if (!failures.length) return undefined
      const now = Date.now()
      failedHandInTimes.current.push(now)
      const questionNumbers = questions.flatMap(({ id }, index) =>
        latestUnsent.current[id] ? index + 1 : [],
      )
      const message = `Không thể gửi câu trả lời của câu hỏi ${questionNumbers.join(', ')}.`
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
    clearUnsent: () => stored.remove(unsentAnswersKey(attemptId)),
  }
}
