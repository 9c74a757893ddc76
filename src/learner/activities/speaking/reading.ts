import { useEffect, useState } from 'react'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useSpeechRecognition } from '@/learner/activity-kit/speech/recognition'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import type { useSentencePlayback } from '../sentencePlayback'

const untilNext = 2000

/** A word counts once something was heard; signs that nobody can say, such as a lone dash, count with it. */
function isAmong(heard: Set<string> | undefined, word: string) {
  const form = normalizeSpokenWord(word)
  return heard !== undefined && (form === '' || heard.has(form))
}

/** Reading the current sentence aloud, until each of its words was heard. */
export function useReading(steps: SentenceSteps, playback: ReturnType<typeof useSentencePlayback>) {
  const { visit } = steps
  const text = sentenceText(steps.sentence)
  const words = text.split(' ')

  const [heard, setHeard] = useState<{ visit: number; words: Set<string> }>()
  const heardNow = heard?.visit === visit ? heard.words : undefined

  const recogniser = useSpeechRecognition({
    expectedText: text,
    preferredService: 'local',
    autoComplete: false,
    onRecognitionResult({ correctWords }) {
      const known = new Set(correctWords)
      setHeard({ visit, words: known })
      if (words.every((word) => isAmong(known, word))) steps.markDone(untilNext)
    },
  })
  const { isListening, isAnalyzing, startListening, stopListening, resetRecognition } = recogniser

  // A take of the sentence before would be heard as this one's.
  useEffect(() => resetRecognition(), [visit, resetRecognition])
  useEffect(() => {
    if (playback.isPlaying && isListening) stopListening()
  }, [playback.isPlaying, isListening, stopListening])

  return {
    words: words.map((word) => ({ word, isHeard: isAmong(heardNow, word) })),
    isDone: words.every((word) => isAmong(heardNow, word)),
    score: recogniser.pronunciationScore,
    isListening,
    isAnalyzing,
    toggleRecording() {
      if (isListening) return stopListening()
      playback.stop()
      void startListening()
    },
  }
}
