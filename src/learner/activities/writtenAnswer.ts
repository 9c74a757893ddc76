import { type ChangeEvent, type ReactNode, type RefObject, useEffect, useState } from 'react'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { findMatchingText } from '@/learner/activity-kit/sentences/texts'
import { enterShortcuts, useShortcuts } from '@/learner/activity-kit/shortcuts'
import { isDialogOpen } from '@/ui/navigation'
import type { FeedbackText } from './Feedback'

const focusDelay = 100
const nextSentenceDelay = 1500

interface Options {
  progress: ExerciseProgress
  /** The answer field is cleared when this value changes. */
  questionKey: number
  inputRef: RefObject<HTMLElement | null>
  acceptedTexts: (string | null | undefined)[]
  texts: { empty: string; right: string; wrong: ReactNode }
  onIncorrect?: () => void
}

/**
 * Checks the learner's written answers. All sentences use the same input element, because a new element would lose
 * the focus and the letters typed in the meantime.
 */
export function useWrittenAnswer({
  progress,
  questionKey,
  inputRef,
  acceptedTexts,
  texts,
  onIncorrect,
}: Options) {
  const [answer, setAnswer] = useState('')
  const [feedback, setFeedback] = useState<FeedbackText>()
  const [answeredKey, setAnsweredKey] = useState(questionKey)
  if (answeredKey !== questionKey) {
    setAnsweredKey(questionKey)
    setAnswer('')
    setFeedback(undefined)
  }

  useEffect(() => {
    const scrollToField = () => inputRef.current?.scrollIntoView({ block: 'nearest' })
    // After the first sentence, the field usually still has the focus, and then `focus` doesn't scroll to the field.
    if (progress.visitNumber > 0) scrollToField()
    const timer = setTimeout(() => {
      const isFocused = document.activeElement === inputRef.current
      // The next sentence can start automatically while the learner writes an issue report in a dialog.
      if (isFocused || isDialogOpen()) return
      inputRef.current?.focus()
      scrollToField() // `focus` leaves the buttons below the window if the field itself is visible
    }, focusDelay)
    return () => clearTimeout(timer)
  }, [inputRef, progress.visitNumber])

  const checkAnswer = () => {
    if (progress.isMovingOn) return
    const match = findMatchingText(answer, acceptedTexts)
    if (match) {
      setFeedback({ type: 'success', text: texts.right })
      return progress.markDoneAndMoveOn(nextSentenceDelay, match)
    }
    if (answer.trim()) {
      setFeedback({ type: 'error', text: texts.wrong })
      onIncorrect?.()
    } else setFeedback({ type: 'error', text: texts.empty })
    inputRef.current?.focus()
  }
  useShortcuts(enterShortcuts(checkAnswer), inputRef)

  return {
    isBlank: !answer.trim(),
    feedback,
    checkAnswer,
    fieldProps: {
      value: answer,
      // Not `disabled` or `readOnly`: a phone would close its keyboard.
      'aria-readonly': progress.isMovingOn,
      onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
        if (!progress.isMovingOn) setAnswer(target.value)
      },
    },
  }
}
