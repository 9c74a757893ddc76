import { type Phrase, meaningOf } from '@/learner/activity-kit/phrase'
import type { TopicStudyItem } from './service'

/** What an item shows: its text in the language learnt, its meaning, and the address of its sound. */
export function textsOf({ type, data }: TopicStudyItem): {
  prompt: string
  hint: Phrase
  audioUrl: string | null
} {
  const [sound] = data?.audios ?? []
  const audioUrl = sound?.full_url || sound?.url || null
  if (type === 'vocabulary') {
    const hint = meaningOf('', data?.meanings?.[0]?.meaning)
    return { prompt: data?.word ?? '', hint, audioUrl }
  }
  return {
    prompt: data?.name || data?.english || data?.text || '',
    hint: data?.translate_vn
      ? meaningOf('', data.translate_vn)
      : meaningOf(data?.translations?.name, data?.vietnamese),
    audioUrl,
  }
}

/** The stored path of a sound, which the audio service fetches and keeps; other addresses stay whole. */
export const storedPath = (url: string) => /storage\/(.*)/.exec(url)?.[1] || url

export interface Cloze {
  before: string
  after: string
  expected: string
}

const only = (pattern: RegExp, tokens: string[]) => tokens.filter((token) => pattern.test(token))

/** The text with a word left out: a whole word, or one word of a sentence, drawn at random. */
export function clozeOf(item: TopicStudyItem): Cloze {
  const { prompt } = textsOf(item)
  if (item.type === 'vocabulary') return { before: '', after: '', expected: prompt }
  const tokens = prompt.split(' ')
  const choices = [only(/^[a-z]{3,}$/i, tokens), only(/[a-z0-9]/i, tokens), tokens].find(
    ({ length }) => length,
  )!
  const chosen = choices[Math.floor(Math.random() * choices.length)]!
  const place = tokens.indexOf(chosen)
  return {
    before: tokens.slice(0, place).join(' '),
    after: tokens.slice(place + 1).join(' '),
    expected: plain(chosen),
  }
}

const plain = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '')

export const isRight = (answer: string, { expected }: Cloze) => plain(answer) === plain(expected)
