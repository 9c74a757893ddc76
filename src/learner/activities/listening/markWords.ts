import { toArray } from '@/api/responses'
import type { ListeningVocabulary } from '@/learner/activity-kit/sentences/service'

/** Returns the words of the vocabulary in lower case. */
export const collectWords = (vocabularies: ListeningVocabulary[] | null | undefined) =>
  new Set(toArray(vocabularies).flatMap(({ vocabulary }) => vocabulary?.word?.toLowerCase() || []))

const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/**
 * Returns a pattern that matches every word of the vocabulary. Of two words that start alike, such as "get"
 * and "get up", it matches the one that comes first in the list.
 */
export function createWordPattern(vocabularies: ListeningVocabulary[]): RegExp | undefined {
  const words = [...collectWords(vocabularies)].map(escapeRegExp)
  return words.length ? new RegExp(`\\b(${words.join('|')})\\b`, 'i') : undefined
}

/** Splits a text so that each match of the pattern is a piece of its own. */
export function markWords(text: string, pattern?: RegExp): { text: string; isWord: boolean }[] {
  if (!pattern || !text) return [{ text, isWord: false }]
  // `split` also returns the text matched by the pattern's group, so every second piece is a match.
  return text.split(pattern).map((piece, i) => ({ text: piece, isWord: i % 2 === 1 }))
}
