import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'
import {
  type PronunciationResult,
  addCorrectWords,
  splitAnswers,
  isAnswerComplete,
  splitSpokenWords,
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

const emptyResult = {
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
  const answers = splitAnswers(expectedText, expectedResponses)
  const allWords = answers.flat()
  const [result, setResult] = useState(emptyResult)
  const [correctWords, setCorrectWords] = useState<string[]>([])
  // Texts can follow one another faster than the screen is drawn.
  const latestCorrectWords = useRef(correctWords)
  const updateCorrectWords = (words: string[]) => {
    latestCorrectWords.current = words
    setCorrectWords(words)
  }

  const completionTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const announceComplete = useStableCallback(() => onComplete?.(true))
  useEffect(() => () => clearTimeout(completionTimer.current), [])

  return {
    answer: {
      ...result,
      correctWords,
      isCompleted: isAnswerComplete(answers, correctWords),
    },
    allWords,

    updateScore(score: number | null | undefined) {
      if (score == null) return
      const pronunciationScore = Math.max(0, Math.round(score))
      setResult((old) => ({ ...old, pronunciationScore }))
      onScoreUpdate?.(pronunciationScore)
    },
    addTranscript(transcript: string): { result: PronunciationResult; isCompleted: boolean } {
      const recognizedWords = splitSpokenWords(transcript)
      const correct = addCorrectWords(latestCorrectWords.current, answers, recognizedWords)
      updateCorrectWords(correct)
      setResult((old) => ({
        ...old,
        recognizedText: transcript.trim(),
        recognizedWords: [...new Set(recognizedWords)],
      }))
      const isCompleted = isAnswerComplete(answers, correct)
      if (isCompleted && autoComplete) {
        clearTimeout(completionTimer.current)
        completionTimer.current = setTimeout(announceComplete, 500)
      }
      return {
        result: { transcript, recognizedWords, correctWords: correct, allWords },
        isCompleted,
      }
    },
    clearResult: () => setResult(emptyResult),
    reset({ keepCorrectWords }: { keepCorrectWords: boolean }) {
      clearTimeout(completionTimer.current)
      setResult(emptyResult)
      if (!keepCorrectWords) updateCorrectWords([])
    },
  }
}
