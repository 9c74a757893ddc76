import { parseJsonField, toArray } from '@/api/responses'
import { type Phrase, meaningOf } from '../phrase'
import type { ListeningSubtitle, SubtitleTranslation } from './service'

export const sentenceText = ({ text_en, text }: ListeningSubtitle) => text_en || text || ''

export function sentenceMeaning({ translations, text_vi }: ListeningSubtitle): Phrase {
  const texts = parseJsonField(translations)
  return meaningOf(texts && 'text' in texts ? texts.text : '', text_vi)
}

/** The accepted ways to say the sentence, beside its own text. */
export const renderingsOf = ({ translations }: ListeningSubtitle) =>
  toArray(parseJsonField(translations) as SubtitleTranslation[] | null)

export const maskWord = (word: string) => '_'.repeat(word.length)

/** The sentence with its words hidden, each as long as it is. */
export const maskSentenceText = (sentence: ListeningSubtitle) =>
  sentenceText(sentence).split(' ').map(maskWord).join(' ')

/** Typed texts match when this form of them is equal: case, punctuation and outer symbols don't count. */
export const normalizeAnswer = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[’‘`]/g, "'")
    .replace(/[“”]/g, '"')
    .replace(/[.,!?;:—-]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^[^\w\s]+|[^\w\s]+$/g, '')

/** The first accepted text that the answer matches. Without a letter or digit an answer matches none. */
export function matchingText(answer: string, accepted: (string | null | undefined)[]) {
  const normalizedAnswer = normalizeAnswer(answer)
  return normalizedAnswer
    ? accepted.find((text) => text && normalizeAnswer(text) === normalizedAnswer)
    : undefined
}
