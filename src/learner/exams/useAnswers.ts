import { useRef, useState } from 'react'
import { submitExamAnswer } from './service'
import type { ExamAnswer, ExamAnswerPayload } from './types'

/** The answers given since the attempt was opened. They are sent one at a time. */
export function useAnswers(attemptId: number) {
  const [answers, setAnswers] = useState<Record<number, ExamAnswer>>({})
  const [isSending, setSending] = useState(false)
  const onItsWay = useRef<Promise<unknown>>(undefined)

  return {
    answers,
    isSending,
    async submit(questionId: number, payload: ExamAnswerPayload) {
      const request = submitExamAnswer(attemptId, questionId, payload)
      onItsWay.current = request
      setSending(true)
      try {
        const { data } = await request
        setAnswers((old) => ({ ...old, [questionId]: data }))
      } finally {
        onItsWay.current = undefined
        setSending(false)
      }
    },
    /** Once no answer is on its way any more. */
    settled: () => onItsWay.current?.catch(() => {}),
  }
}
