import {
  type Phrase,
  translationOrVietnamese,
  vietnamesePhrase,
} from '@/learner/activity-kit/phrase'
import { normalizeSpokenWord } from '@/learner/activity-kit/speech/words'
import { plainWord, splitWords } from '@/learner/activity-kit/words'
import type { TopicStudyItem } from './service'

/** Returns the English text of an item, its meaning and the address of its recording. */
export function getItemContent({ type, data }: TopicStudyItem): {
  prompt: string
  hint: Phrase
  audioUrl: string | null
} {
  const [sound] = data?.audios ?? []
  const audioUrl = sound?.full_url || sound?.url || null
  if (type === 'vocabulary') {
    const hint = vietnamesePhrase(data?.meanings?.[0]?.meaning)
    return { prompt: data?.word ?? '', hint, audioUrl }
  }
  return {
    prompt: data?.name || data?.english || data?.text || '',
    hint: data?.translate_vn
      ? vietnamesePhrase(data.translate_vn) // also for learners with another language
      : translationOrVietnamese(data?.translations?.name, data?.vietnamese),
    audioUrl,
  }
}

/** Returns the path below the storage folder, as the audio cache expects. Other addresses stay unchanged. */
export const getStoragePath = (url: string) => /storage\/(.*)/.exec(url)?.[1] || url

export interface Cloze {
  textBefore: string
  textAfter: string
  expected: string
}

/** Leaves out a random word of a sentence. For a vocabulary item, the whole text is the missing word. */
export function createCloze(item: TopicStudyItem): Cloze {
  const { prompt } = getItemContent(item)
  if (item.type === 'vocabulary') return { textBefore: '', textAfter: '', expected: prompt }
  const words = splitWords(prompt)
  const longWords = words.filter((word) => /^[a-z]{3,}$/i.test(word)) // without punctuation
  const realWords = words.filter((word) => /[a-z0-9]/i.test(word))
  const candidates = [longWords, realWords, words].find(({ length }) => length > 0) ?? ['']
  const missingWord = candidates[Math.floor(Math.random() * candidates.length)]!
  const index = words.indexOf(missingWord)
  return {
    textBefore: words.slice(0, index).join(' '),
    textAfter: words.slice(index + 1).join(' '),
    expected: plainWord(missingWord),
  }
}

const normalizeText = (text: string) => normalizeSpokenWord(text).replace(/'/g, '')

export const isCorrectAnswer = (answer: string, { expected }: Cloze) =>
  normalizeText(answer) === normalizeText(expected)
