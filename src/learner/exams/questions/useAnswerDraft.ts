import { type RefObject, useState } from 'react'
import type { ExamQuestion } from '@/records/exam'
import { useAction } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import type { ExamAnswer, ExamAnswerPayload, StoredAnswer } from '../types'

/** The props of every question component, both during the exam and in the results. */
export interface QuestionProps {
  question: ExamQuestion
  /** Rejects if the server didn't accept the answer. */
  onSubmit: (answer: StoredAnswer) => Promise<void>
  /** Receives each change of the answer. The latest one returns as `unsent` when the question opens again. */
  onChange?: (answer: StoredAnswer) => void
  unsent?: StoredAnswer
  /** The answer can't be changed any more. Sounds can still be played. */
  disabled?: boolean
  /** While an answer is being sent, no answer can be changed. */
  isSending?: boolean
  userAnswer?: ExamAnswer
  onMicrophoneFailure?: () => void
  /** Receives a function that ends a running recording, which then becomes the answer. */
  endRecordingRef?: RefObject<(() => Promise<unknown>) | null>
}

const submitErrorText = 'Không thể gửi câu trả lời. Vui lòng thử lại.'

/**
 * Holds the learner's answer until it's submitted. `createPayloadOrError` returns the request body, or an error message
 * if the answer is incomplete.
 */
export function useAnswerDraft<T>(
  { onSubmit, onChange, unsent, disabled, isSending }: QuestionProps,
  initialAnswer: T,
  createPayloadOrError: (answer: T) => ExamAnswerPayload | string,
) {
  const [answer, setAnswer] = useState((unsent?.work as T | undefined) ?? initialAnswer)
  const [error, setError] = useState(unsent?.hasFailed ? submitErrorText : '')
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
  /** Also works while an answer is being sent. */
  const replace = (next: T) => {
    const payload = createPayloadOrError(next)
    setAnswer(next)
    setError('')
    onChange?.({ payload: typeof payload === 'string' ? undefined : payload, work: next })
  }

  return {
    answer,
    change(next: T) {
      if (!isLocked) replace(next)
    },
    replace,
    isLocked,
    error,
    setError,
    submit,
  }
}
