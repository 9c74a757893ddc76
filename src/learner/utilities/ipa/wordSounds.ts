import { useEffect, useState } from 'react'
import { fetchVocabularyByWord } from '@/learner/activity-kit/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { usePageSounds } from '../pageSounds'

const markedFor = 1000

/** Null where the look-up failed; it has logged its failure. */
const lookUp = (word: string) => fetchVocabularyByWord<Vocabulary>(word).catch(() => null)

/** Lets words be heard: their recordings from the vocabulary, or the device's voice. */
export function useWordSounds() {
  const play = usePageSounds()
  const [marked, setMarked] = useState<{ example: string; isAnswered: boolean }>()

  useEffect(() => {
    if (!marked?.isAnswered) return undefined
    const timer = setTimeout(() => setMarked(undefined), markedFor)
    return () => clearTimeout(timer)
  }, [marked])

  return {
    /** The example that was pressed last, for a moment. */
    playingExample: marked?.example,

    async playSound(word: string) {
      const found = (await lookUp(word))?.data
      if (found)
        await play(found.audio, found.word ?? word, { rate: 1, fallbackToSpeech: !found.audio })
    },

    async playExample(example: string) {
      setMarked({ example, isAnswered: false })
      const answer = await lookUp(example.replace(/\s+/g, '-'))
      setMarked((now) => (now?.example === example ? { example, isAnswered: true } : now))
      if (answer) await play(answer.data?.audio, example, { rate: 1 })
    },
  }
}
