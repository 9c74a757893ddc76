import { type ReactNode, useEffect, useRef } from 'react'
import { Notice } from '@/ui/Notice'

export interface FeedbackText {
  type: 'success' | 'error'
  text: ReactNode
}

/** Shows whether an answer was right. The marks ✓ and ✗ help learners who can't tell the colours apart. */
export function Feedback({ feedback }: { feedback: FeedbackText | undefined }) {
  const box = useRef<HTMLDivElement>(null)
  // Scroll to new feedback, because a phone's keyboard or the page header may cover it. The negative margins make up for
  // the page's scroll padding, which would move the answer field out of view.
  useEffect(() => {
    box.current?.scrollIntoView({ block: 'nearest' })
  }, [feedback])
  return (
    feedback && (
      <div ref={box} className="-scroll-mt-4 -scroll-mb-2 max-lg:low:-scroll-mb-20">
        <Notice kind={feedback.type}>
          {feedback.type === 'success' ? '✓' : '✗'} {feedback.text}
        </Notice>
      </div>
    )
  )
}
