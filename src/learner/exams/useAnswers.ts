import { useRef, useState } from 'react'
import { statusOf } from '@/api/request'
import { stored } from '@/api/stored'
import type { ExamQuestion } from '@/records/exam'
import { submitExamAnswer } from './service'
import type { ExamAnswer, UnsentAnswer } from './types'

type Unsent = Record<number, UnsentAnswer>

const storeKey = (attemptId: number) => `exam_attempt_${attemptId}_answers`

function readUnsent(attemptId: number): Unsent {
  try {
    return JSON.parse(stored.get(storeKey(attemptId)) ?? '{}')
  } catch {
    return {}
  }
}

/** Recordings can't be written down: they last as long as the page. */
function storeUnsent(attemptId: number, unsent: Unsent) {
  const written = Object.entries(unsent).filter(([, { payload }]) => !(payload instanceof FormData))
  if (!written.length) return stored.remove(storeKey(attemptId))
  stored.set(storeKey(attemptId), JSON.stringify(Object.fromEntries(written)))
}

/** The server has read the request and would refuse it again; a busy or broken one takes it later. */
export function isFinal(failure: unknown) {
  const status = statusOf(failure) ?? 0
  return status >= 400 && status < 500 && ![408, 429].includes(status)
}

/** How long a hand-in waits for an answer that fails again and again, though no server says that it is busy. */
const patience = 60_000

/** The answers given since the attempt was opened, sent one at a time, and those that still have to be sent. */
export function useAnswers(attemptId: number, questions: ExamQuestion[]) {
  const [answers, setAnswers] = useState<Record<number, ExamAnswer>>({})
  const [unsent, setUnsent] = useState(() => readUnsent(attemptId))
  const [isSending, setSending] = useState(false)
  const onItsWay = useRef<Promise<unknown>>(undefined)
  const newest = useRef(unsent)
  /** When a hand-in failed for want of an answer, one after the other. */
  const tries = useRef<number[]>([])

  const change = (next: Unsent) => {
    newest.current = next
    setUnsent(next)
    storeUnsent(attemptId, next)
  }
  async function send(questionId: number) {
    const answer = newest.current[questionId]
    if (!answer) return
    const { data } = await submitExamAnswer(attemptId, questionId, answer.payload)
    // The learner may have given another one meanwhile.
    if (newest.current[questionId] !== answer) return
    const { [questionId]: _, ...others } = newest.current
    change(others)
    setAnswers((old) => ({ ...old, [questionId]: data }))
  }
  /** Gives why some couldn't be sent. What is refused for good stays behind. */
  async function sendAll() {
    const failures: unknown[] = []
    for (const questionId of Object.keys(newest.current)) {
      await send(Number(questionId)).catch((failure: unknown) => {
        if (!isFinal(failure)) failures.push(failure)
      })
    }
    return failures
  }

  return {
    answers,
    unsent,
    isSending,
    /** Fails when the answer couldn't be stored. Then it is kept. */
    async submit(questionId: number, answer: UnsentAnswer) {
      change({ ...newest.current, [questionId]: answer })
      const request = send(questionId)
      onItsWay.current = request
      setSending(true)
      try {
        await request
        void sendAll() // the line carries again
      } catch (failure) {
        if (statusOf(failure) === undefined) {
          change({ ...newest.current, [questionId]: { ...answer, foundNoNetwork: true } })
        }
        throw failure
      } finally {
        onItsWay.current = undefined
        setSending(false)
      }
    },
    /**
     * Sends what is kept, once no answer is on its way any more. It fails as long as one can still be sent later, but
     * not for ever: an answer that nobody can take would keep the whole exam from being handed in. Then it gives a
     * message that names what is left out.
     */
    async sendUnsent() {
      await onItsWay.current?.catch(() => {})
      const failures = await sendAll()
      const isBusy = failures.some((failure) => [408, 429, 503].includes(statusOf(failure) ?? 0))
      if (!failures.length || isBusy || !navigator.onLine) tries.current = []
      if (!failures.length) return undefined
      const now = Date.now()
      tries.current.push(now)
      const numbers = questions.flatMap(({ id }, place) => (newest.current[id] ? place + 1 : []))
      const message = `Không thể gửi câu trả lời của câu hỏi ${numbers.join(', ')}.`
      if (tries.current.length < 3 || now - tries.current[0]! < patience) {
        throw new Error(`${message} Vui lòng thử lại.`, { cause: failures[0] })
      }
      // Should the hand-in itself fail now, it was the line.
      tries.current = []
      return message
    },
    forgetUnsent: () => stored.remove(storeKey(attemptId)),
  }
}
