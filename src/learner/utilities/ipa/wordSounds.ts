import { useEffect, useState } from 'react'
import { fetchVocabularyByWord } from '@/learner/activity-kit/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { usePageSounds } from '../pageSounds'

const highlightTimeAfterResponse = 1000

/** Returns null after an error, which the request has already logged. */
const fetchWord = (word: string) => fetchVocabularyByWord<Vocabulary>(word).catch(() => null)

/** Returns functions that play the recording of a word, or speak the word with the device's voice. */
export function useWordSounds() {
  const playSound = usePageSounds()
  const [highlight, setHighlight] = useState<{ example: string; hasResponse: boolean }>()

  useEffect(() => {
    if (!highlight?.hasResponse) return undefined
    const timer = setTimeout(() => setHighlight(undefined), highlightTimeAfterResponse)
    return () => clearTimeout(timer)
  }, [highlight])

  return {
    /** The example that was clicked last. It stays highlighted until one second after its word has loaded. */
    highlightedExample: highlight?.example,

    async playWord(word: string) {
      const vocabulary = (await fetchWord(word))?.data
      if (!vocabulary) return
      const isRecordingMissing = !vocabulary.audio
      await playSound(vocabulary.audio, vocabulary.word ?? word, {
        rate: 1,
        fallbackToSpeech: isRecordingMissing, // a broken recording stays silent
      })
    },

    async playExample(example: string) {
      setHighlight({ example, hasResponse: false })
      // In the dictionary's addresses, hyphens separate the words of a phrase.
      const response = await fetchWord(example.replace(/\s+/g, '-'))
      setHighlight((current) =>
        current?.example === example ? { example, hasResponse: true } : current,
      )
      if (!response) return
      await playSound(response.data?.audio, example, {
        rate: 1,
        fallbackToSpeech: true, // also for a broken recording
      })
    },
  }
}
