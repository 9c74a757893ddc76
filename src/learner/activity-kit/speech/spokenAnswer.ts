import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'
import {
  type PronunciationResult,
  addCorrectWords,
  answerWords,
  isAnswerComplete,
  spokenWords,
} from './words'

export interface SpokenAnswerOptions {
  /** What should be said. */
  expectedText?: string
  /** Texts of accepted answers; each may hold several, separated by ";". */
  expectedResponses?: string[]
  /** Whole numbers from 0 up. */
  onScoreUpdate?: (score: number) => void
  /** Every word of one accepted answer has been heard. */
  onComplete?: (isComplete: true) => void
  /** Whether completion is announced. */
  autoComplete?: boolean
}

const unheard = {
  recognizedText: '',
  recognizedWords: [] as string[],
  pronunciationScore: null as number | null,
}

/**
 * What the learner was heard saying, measured against the accepted answers. Correct words add up over
 * takes, so that a long answer can be said in parts.
 */
export function useSpokenAnswer({
  expectedText = '',
  expectedResponses,
  onScoreUpdate,
  onComplete,
  autoComplete = true,
}: SpokenAnswerOptions) {
  const answers = answerWords(expectedText, expectedResponses)
  const allWords = answers.flat()
  const [take, setTake] = useState(unheard)
  const [correctWords, setCorrectWords] = useState<string[]>([])
  // Texts can follow one another faster than the screen is drawn.
  const latestCorrect = useRef(correctWords)
  const putCorrect = (words: string[]) => {
    latestCorrect.current = words
    setCorrectWords(words)
  }

  const completion = useRef<ReturnType<typeof setTimeout>>(undefined)
  const announceComplete = useStableCallback(() => onComplete?.(true))
  useEffect(() => () => clearTimeout(completion.current), [])

  return {
    answer: {
      ...take,
      correctWords,
      isCompleted: isAnswerComplete(answers, correctWords),
    },
    allWords,

    rate(score: number | null | undefined) {
      if (score == null) return
      const pronunciationScore = Math.max(0, Math.round(score))
      setTake((old) => ({ ...old, pronunciationScore }))
      onScoreUpdate?.(pronunciationScore)
    },
    hear(transcript: string): { result: PronunciationResult; isCompleted: boolean } {
      const recognizedWords = spokenWords(transcript)
      const correct = addCorrectWords(latestCorrect.current, answers, recognizedWords)
      putCorrect(correct)
      setTake((old) => ({
        ...old,
        recognizedText: transcript.trim(),
        recognizedWords: [...new Set(recognizedWords)],
      }))
      const isCompleted = isAnswerComplete(answers, correct)
      if (isCompleted && autoComplete) {
        clearTimeout(completion.current)
        completion.current = setTimeout(announceComplete, 500)
      }
      return {
        result: { transcript, recognizedWords, correctWords: correct, allWords },
        isCompleted,
      }
    },
    clearTake: () => setTake(unheard),
    reset({ keepCorrectWords }: { keepCorrectWords: boolean }) {
      clearTimeout(completion.current)
      setTake(unheard)
      if (!keepCorrectWords) putCorrect([])
    },
  }
}
