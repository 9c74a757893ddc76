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
  expectedText?: string
  /** Other accepted answers. Each text can contain several answers, separated by ";". */
  expectedResponses?: string[]
  /** Receives the score as a whole number. */
  onScoreUpdate?: (score: number) => void
  /** Called when every word of an accepted answer was recognised. */
  onComplete?: (isComplete: true) => void
  /** Whether to call `onComplete`. */
  autoComplete?: boolean
}

const emptyResult = {
  recognizedText: '',
  recognizedWords: [] as string[],
  pronunciationScore: null as number | null,
}

/**
 * Compares recognised speech with the accepted answers. Correct words are kept for the next recording, so that a long
 * answer can be spoken in parts.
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
  // Two transcripts can arrive before the next render, so a ref keeps the latest words.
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
