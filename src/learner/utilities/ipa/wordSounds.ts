import { useEffect, useState } from 'react'
import { fetchVocabularyByWord } from '@/learner/activity-kit/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { usePageSounds } from '../pageSounds'

const highlightDuration = 1000

/** Returns null after an error, which the request has already logged. */
const fetchWord = (word: string) => fetchVocabularyByWord<Vocabulary>(word).catch(() => null)

/** Returns functions that play the recording of a word, or speak the word with the device's voice. */
export function useWordSounds() {
  const playRecording = usePageSounds()
  const [highlightedExample, setHighlightedExample] = useState<{
    example: string
    hasLoaded: boolean
  }>()

  useEffect(() => {
    if (!highlightedExample?.hasLoaded) return undefined
    const timer = setTimeout(() => setHighlightedExample(undefined), highlightDuration)
    return () => clearTimeout(timer)
  }, [highlightedExample])

  return {
    /** The example to highlight: from the click until one second after its word has loaded. */
    playingExample: highlightedExample?.example,

    async playSound(word: string) {
      const vocabulary = (await fetchWord(word))?.data
      if (vocabulary)
        await playRecording(vocabulary.audio, vocabulary.word ?? word, {
          rate: 1,
          fallbackToSpeech: !vocabulary.audio,
        })
    },

    async playExample(example: string) {
      setHighlightedExample({ example, hasLoaded: false })
      // In the dictionary's addresses, hyphens separate the words of a phrase.
      const response = await fetchWord(example.replace(/\s+/g, '-'))
      setHighlightedExample((current) =>
        current?.example === example ? { example, hasLoaded: true } : current,
      )
      if (response) await playRecording(response.data?.audio, example, { rate: 1 })
    },
  }
}
