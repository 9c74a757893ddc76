import { useState } from 'react'
import type { ExamQuestion } from '@/records/exam'
import { useAction } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import type { ExamAnswer, ExamAnswerPayload, UnsentAnswer } from '../types'

/** The props of every question component, both during the exam and in the results. */
export interface QuestionProps {
  question: ExamQuestion
  /** Rejects if the server didn't accept the answer. The answer then returns as the `unsent` prop. */
  onSubmit: (answer: UnsentAnswer) => Promise<void>
  unsent?: UnsentAnswer
  /** The answer can't be changed any more. Sounds can still be played. */
  disabled?: boolean
  /** While an answer is being sent, no answer can be changed. */
  isSending?: boolean
  userAnswer?: ExamAnswer
  onMicrophoneFailure?: () => void
}

const submitErrorText = 'Không thể gửi câu trả lời. Vui lòng thử lại.'

/**
 * Holds the learner's answer until it's submitted. `createPayloadOrError` returns the request body, or an error message
 * if the answer is incomplete.
 */
export function useAnswerDraft<T>(
  { onSubmit, unsent, disabled, isSending }: QuestionProps,
  initialAnswer: T,
  createPayloadOrError: (answer: T) => ExamAnswerPayload | string,
) {
  const [answer, setAnswer] = useState(unsent ? (unsent.work as T) : initialAnswer)
  const [error, setError] = useState(unsent ? submitErrorText : '')
  const startSubmission = useLatestRunCheck()
  const isLocked = Boolean(disabled || isSending)

  const [submit] = useAction(async () => {
    if (isLocked) return
    const payload = createPayloadOrError(answer)
    if (typeof payload === 'string') return setError(payload)
    const isStillMounted = startSubmission()
    setError('')
    try {
      await onSubmit({ payload, work: answer }) // `work` refills the form after a failure
    } catch {
      // The learner may have opened another question meanwhile.
      if (isStillMounted()) setError(submitErrorText)
      else toast.error(submitErrorText)
    }
  })

  return {
    answer,
    change(next: T) {
      if (isLocked) return
      setAnswer(next)
      setError('')
    },
    isLocked,
    error,
    submit,
  }
}
