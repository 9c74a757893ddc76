import type { ReactNode } from 'react'
import type { ExamAnswer } from '../types'

const getFeedbackText = (feedback: ExamAnswer['feedback']) =>
  typeof feedback === 'object' && feedback
    ? (feedback.message ?? JSON.stringify(feedback))
    : feedback

interface AnswerFeedbackProps {
  answer: ExamAnswer
  verdicts: [right: string, wrong: string] | undefined
  children: ReactNode
}

export function AnswerFeedback({
  answer: { is_correct, feedback },
  verdicts: [rightText, wrongText] = ['Chính xác!', 'Sai rồi'],
  children,
}: AnswerFeedbackProps) {
  const colorClass = is_correct
    ? 'border-green-300 bg-green-50 text-green-900'
    : 'border-red-300 bg-red-50 text-red-900'
  return (
    <div className={`space-y-3 rounded-xl border p-4 ${colorClass}`}>
      <p role="status" className="font-semibold">
        {is_correct ? `✓ ${rightText}` : `✗ ${wrongText}`}
      </p>
      {feedback && <p>{getFeedbackText(feedback)}</p>}
      {children}
    </div>
  )
}
