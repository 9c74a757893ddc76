import { toArray } from '@/api/responses'
import type { ListeningVocabulary } from '@/learner/activity-kit/sentences/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'

/** Maps each linked word, in lower case, to its vocabulary record. */
export const createVocabularyMap = (
  vocabularies: ListeningVocabulary[] | null | undefined,
): Map<string, Vocabulary> =>
  new Map(
    toArray(vocabularies).flatMap(({ vocabulary }) =>
      vocabulary?.word ? [[vocabulary.word.toLowerCase(), vocabulary]] : [],
    ),
  )

const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** Returns a pattern that matches every linked word. If two words start alike, the first in the list wins. */
export function createWordPattern(vocabularies: ListeningVocabulary[]): RegExp | undefined {
  const words = [...createVocabularyMap(vocabularies).keys()].map(escapeRegExp)
  return words.length ? new RegExp(`\\b(${words.join('|')})\\b`, 'i') : undefined
}

/** Splits a text so that each linked word is a piece of its own. */
export function markWords(text: string, pattern?: RegExp): { text: string; isWord: boolean }[] {
  if (!pattern || !text) return [{ text, isWord: false }]
  // `split` also returns the text matched by the pattern's group, so every second piece is a linked word.
  return text.split(pattern).map((piece, i) => ({ text: piece, isWord: i % 2 === 1 }))
}
