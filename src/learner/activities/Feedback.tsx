import { type ReactNode, useEffect, useRef } from 'react'
import { Notice } from '@/ui/Notice'

export interface FeedbackText {
  type: 'success' | 'error'
  text: ReactNode
}

/** What came of an answer; a sign says it too, not the colour alone. */
export function Feedback({ feedback }: { feedback: FeedbackText | undefined }) {
  const box = useRef<HTMLDivElement>(null)
  // The keyboard of a phone, or the header, may cover its place.
  useEffect(() => {
    box.current?.scrollIntoView({ block: 'nearest' })
  }, [feedback])
  return (
    feedback && (
      <div ref={box} className="scroll-mt-16 scroll-mb-2">
        <Notice kind={feedback.type}>
          {feedback.type === 'success' ? '✓' : '✗'} {feedback.text}
        </Notice>
      </div>
    )
  )
}
