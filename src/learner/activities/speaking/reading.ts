import { useEffect, useState } from 'react'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useSpeechRecognition } from '@/learner/activity-kit/speech/recognition'
import { normalizeSpokenWord, splitSpokenWords } from '@/learner/activity-kit/speech/words'
import { splitWords } from '@/learner/activity-kit/words'
import type { useSentencePlayback } from '../sentencePlayback'

const nextSentenceDelay = 2000

/** Returns whether a word was heard. Punctuation such as a lone dash counts as heard as soon as any result exists. */
function isWordHeard(heardWords: ReadonlySet<string> | undefined, word: string) {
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
  const words = splitWords(text)
  const wordsToSay = splitSpokenWords(text)
  const hasWords = wordsToSay.length > 0
  const isComplete = (heard?: ReadonlySet<string>) => wordsToSay.every((word) => heard?.has(word))

  const [lastHeard, setLastHeard] = useState<{ visitNumber: number; words: Set<string> }>()
  const isFromThisVisit = lastHeard?.visitNumber === visitNumber
  const heardWords = isFromThisVisit ? lastHeard.words : undefined

  const recognition = useSpeechRecognition({
    expectedText: text,
    preferredService: 'local',
    autoComplete: false,
    onRecognitionResult({ recognizedWords, correctWords }) {
      if (!recognizedWords.length) return // the service can write "." for a silent recording
      const newHeardWords = new Set(correctWords)
      setLastHeard({ visitNumber, words: newHeardWords })
      if (isComplete(newHeardWords)) progress.markDoneAndMoveOn(nextSentenceDelay)
    },
  })
  const { isStarting, isListening, isAnalyzing, startListening, stopListening, resetRecognition } =
    recognition

  // Drop a recording in progress: it belongs to the previous sentence.
  // The words that were already heard stay, and also count for later sentences.
  useEffect(() => resetRecognition(), [visitNumber, resetRecognition])

  return {
    words: words.map((word) => ({ word, isHeard: isWordHeard(heardWords, word) })),
    /** False for a line such as "♪", which nobody can read aloud. Such a line is done from the start. */
    hasWords,
    /**
     * For the last sentence, one recognised attempt is enough: the service can write a word differently, such as "11" for
     * "eleven", and the lesson ends only with this sentence.
     */
    isDone: isComplete(heardWords) || (progress.isLast && heardWords !== undefined),
    score: recognition.pronunciationScore,
    isStarting,
    isListening,
    isAnalyzing,
    toggleRecording() {
      if (!hasWords) return
      if (isStarting || isListening) return stopListening()
      playback.stop()
      void startListening()
    },
  }
}
