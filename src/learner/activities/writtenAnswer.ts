import { type ChangeEvent, type ReactNode, type RefObject, useEffect, useState } from 'react'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { matchingText } from '@/learner/activity-kit/sentences/texts'
import { isDialogOpen, useShortcuts } from '@/learner/activity-kit/shortcuts'
import type { FeedbackText } from './Feedback'

const untilFocus = 100
const untilNext = 1500

interface Options {
  steps: SentenceSteps
  /** What is written belongs to this visit or position, and the next one begins with an empty field. */
  place: number
  field: RefObject<HTMLElement | null>
  accepted: (string | null | undefined)[]
  texts: { empty: string; right: string; wrong: ReactNode }
  /** Gets the accepted text that the answer matched. */
  onRight?: (text: string) => void
  onWrong?: () => void
}

/**
 * The learner's written answers, one after another in the same field: a new one would lose the focus, and the
 * letters that are typed meanwhile.
 */
export function useWrittenAnswer({
  steps,
  place,
  field,
  accepted,
  texts,
  onRight,
  onWrong,
}: Options) {
  const [answer, setAnswer] = useState('')
  const [feedback, setFeedback] = useState<FeedbackText>()
  const [writtenAt, setWrittenAt] = useState(place)
  if (writtenAt !== place) {
    setWrittenAt(place)
    setAnswer('')
    setFeedback(undefined)
  }

  useEffect(() => {
    const timer = setTimeout(() => {
      // The next sentence may come by itself while the learner writes a report.
      if (!isDialogOpen()) field.current?.focus()
    }, untilFocus)
    return () => clearTimeout(timer)
  }, [field, steps.visit])

  const check = () => {
    if (steps.isMovingOn) return
    const match = matchingText(answer, accepted)
    if (match) {
      setFeedback({ type: 'success', text: texts.right })
      onRight?.(match)
      return steps.markDone(untilNext)
    }
    if (answer.trim()) {
      setFeedback({ type: 'error', text: texts.wrong })
      onWrong?.()
    } else setFeedback({ type: 'error', text: texts.empty })
    field.current?.focus()
  }
  useShortcuts({ Enter: check, 'Ctrl+Enter': check }, field)

  return {
    isBlank: !answer.trim(),
    feedback,
    check,
    /** The properties of the answer field. */
    input: {
      value: answer,
      // Disabled, it would lose the focus, and with it the phone's keyboard, before the next sentence.
      readOnly: steps.isMovingOn,
      onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
        setAnswer(target.value),
    },
  }
}
