import { parseJsonField, toArray } from '@/api/responses'
import { type Phrase, translationOrVietnamese } from '../phrase'
import { maskText } from '../words'
import type { ListeningSubtitle, SubtitleTranslation } from './service'

export const sentenceText = ({ text_en, text }: ListeningSubtitle) => text_en || text || ''

export function sentenceMeaning({ translations, text_vi }: ListeningSubtitle): Phrase {
  const texts = parseJsonField(translations)
  return translationOrVietnamese(texts && 'text' in texts ? texts.text : '', text_vi)
}

/** Returns the accepted English sentences besides the sentence's own text. */
export const getAcceptedSentences = ({ translations }: ListeningSubtitle) =>
  toArray(parseJsonField(translations) as SubtitleTranslation[] | null)

export const maskSentenceText = (sentence: ListeningSubtitle) => maskText(sentenceText(sentence))

/**
 * Removes what doesn't matter when answers are compared: case, punctuation, invisible characters, and symbols at the
 * start and end, such as the notes around a line of a song.
 */
export const normalizeAnswer = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFKD')
    .replace(/\p{Cf}/gu, '')
    .replace(/[’‘`]/g, "'")
    .replace(/[“”]/g, '"')
    .replace(/[.,!?;:—\u2010-]/g, '') // NFKD turns a no-break hyphen into U+2010
    .replace(/\s+/g, ' ')
    .replace(/^\W+|\W+$/g, '')

/** Returns the first accepted text that matches the answer. An answer without letters or digits never matches. */
export function findMatchingText(answer: string, accepted: (string | null | undefined)[]) {
  const normalizedAnswer = normalizeAnswer(answer)
  return normalizedAnswer
    ? accepted.find((text) => text && normalizeAnswer(text) === normalizedAnswer)
    : undefined
}
