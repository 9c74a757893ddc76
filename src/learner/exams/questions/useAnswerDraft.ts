import { useState } from 'react'
import type { ExamQuestion } from '@/records/exam'
import { useAction } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import type { ExamAnswer, ExamAnswerPayload, UnsentAnswer } from '../types'

/** What every kind of question is given, in a running exam as in its results. */
export interface QuestionProps {
  question: ExamQuestion
  /** Fails when the answer couldn't be stored. Then it comes back as `unsent`. */
  onSubmit: (answer: UnsentAnswer) => Promise<void>
  unsent?: UnsentAnswer
  /** The answer stands. Sounds still play. */
  disabled?: boolean
  /** An answer is on its way: nothing changes until it has arrived. */
  isSending?: boolean
  userAnswer?: ExamAnswer
  onMicrophoneFailure?: () => void
}

export const answerFailure = 'Không thể gửi câu trả lời. Vui lòng thử lại.'

/**
 * The answer that the learner is working on. `pack` makes of it what is sent, or the text that says what is
 * missing.
 */
export function useAnswer<T>(
  { onSubmit, unsent, disabled, isSending }: QuestionProps,
  start: T,
  pack: (answer: T) => ExamAnswerPayload | string,
) {
  const [answer, setAnswer] = useState(unsent ? (unsent.work as T) : start)
  const [error, setError] = useState(unsent ? answerFailure : '')
  const isOpen = useLatestRun()
  const isLocked = Boolean(disabled || isSending)

  const [submit] = useAction(async () => {
    if (isLocked) return
    const payload = pack(answer)
    if (typeof payload === 'string') return setError(payload)
    const counts = isOpen()
    setError('')
    try {
      await onSubmit({ payload, work: answer })
    } catch {
      // The learner may be at another question by now.
      if (counts()) setError(answerFailure)
      else toast.error(answerFailure)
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
