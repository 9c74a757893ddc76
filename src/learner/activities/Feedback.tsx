import { Notice } from '@/ui/Notice'

export interface FeedbackText {
  type: 'success' | 'error'
  text: string
}

/** What came of an answer; a sign says it too, not the colour alone. */
export const Feedback = ({ feedback }: { feedback: FeedbackText | undefined }) =>
  feedback && (
    <Notice kind={feedback.type}>
      {feedback.type === 'success' ? '✓' : '✗'} {feedback.text}
    </Notice>
  )
