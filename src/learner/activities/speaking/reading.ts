import { useEffect, useState } from 'react'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useSpeechRecognition } from '@/learner/activity-kit/speech/recognition'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import type { useSentencePlayback } from '../sentencePlayback'

const nextSentenceDelay = 2000

/** Returns whether a word was heard. Punctuation such as a lone dash counts as heard as soon as any result exists. */
function isWordHeard(heardWords: Set<string> | undefined, word: string) {
  const normalizedWord = normalizeSpokenWord(word)
  return heardWords !== undefined && (normalizedWord === '' || heardWords.has(normalizedWord))
}

/** Records the learner reading the current sentence aloud, until every word was heard. */
export function useReadingAloud(
  progress: ExerciseProgress,
  playback: ReturnType<typeof useSentencePlayback>,
) {
  const { visitNumber } = progress
  const text = sentenceText(progress.sentence)
  const words = text.split(' ')

  const [lastHeard, setLastHeard] = useState<{ visitNumber: number; words: Set<string> }>()
  const isFromThisVisit = lastHeard?.visitNumber === visitNumber
  const heardWords = isFromThisVisit ? lastHeard.words : undefined

  const recognition = useSpeechRecognition({
    expectedText: text,
    preferredService: 'local',
    autoComplete: false,
    onRecognitionResult({ correctWords }) {
      const newHeardWords = new Set(correctWords)
      setLastHeard({ visitNumber, words: newHeardWords })
      if (words.every((word) => isWordHeard(newHeardWords, word)))
        progress.markDoneAndMoveOn(nextSentenceDelay)
    },
  })
  const { isListening, isAnalyzing, startListening, stopListening, resetRecognition } = recognition

  // Drop a recording in progress: it belongs to the previous sentence.
  useEffect(() => resetRecognition(), [visitNumber, resetRecognition])

  return {
    words: words.map((word) => ({ word, isHeard: isWordHeard(heardWords, word) })),
    isDone: words.every((word) => isWordHeard(heardWords, word)),
    score: recognition.pronunciationScore,
    isListening,
    isAnalyzing,
    toggleRecording() {
      if (isListening) return stopListening()
      playback.stop()
      void startListening()
    },
  }
}
