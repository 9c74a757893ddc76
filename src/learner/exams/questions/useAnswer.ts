import { useState } from 'react'
import type { ExamQuestion } from '@/records/exam'
import { useAction } from '@/ui/action'
import { useNewest } from '@/ui/newest'
import { toast } from '@/ui/toast'
import type { ExamAnswer, ExamAnswerPayload } from '../types'

/** What every kind of question is given, in a running exam as in its results. */
export interface QuestionProps {
  question: ExamQuestion
  /** Fails when the answer couldn't be stored. */
  onSubmit: (payload: ExamAnswerPayload) => Promise<void>
  /** The answer stands. Sounds still play. */
  disabled?: boolean
  /** An answer is on its way: nothing changes until it has arrived. */
  isSending?: boolean
  userAnswer?: ExamAnswer
  onMicrophoneFailure?: () => void
}

/**
 * The answer that the learner is working on. `pack` makes of it what is sent, or the text that says what is
 * missing.
 */
export function useAnswer<T>(
  { onSubmit, disabled, isSending }: QuestionProps,
  start: T,
  pack: (answer: T) => ExamAnswerPayload | string,
) {
  const [answer, setAnswer] = useState(start)
  const [error, setError] = useState('')
  const isOpen = useNewest()
  const isLocked = Boolean(disabled || isSending)

  const [submit] = useAction(async () => {
    if (isLocked) return
    const payload = pack(answer)
    if (typeof payload === 'string') return setError(payload)
    const counts = isOpen()
    setError('')
    try {
      await onSubmit(payload)
    } catch {
      const text = 'Không thể gửi câu trả lời. Vui lòng thử lại.'
      // The learner may be at another question by now.
      if (counts()) setError(text)
      else toast.error(text)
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
