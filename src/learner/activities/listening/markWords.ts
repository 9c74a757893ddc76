import { toArray } from '@/api/responses'
import type { ListeningVocabulary } from '@/learner/activity-kit/sentences/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'

/** The linked words in small letters, each with its card. */
export const cardsByWord = (
  vocabularies: ListeningVocabulary[] | null | undefined,
): Map<string, Vocabulary> =>
  new Map(
    toArray(vocabularies).flatMap(({ vocabulary }) =>
      vocabulary?.word ? [[vocabulary.word.toLowerCase(), vocabulary]] : [],
    ),
  )

const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** Finds the linked words in a text. Of two that begin alike, the one listed first is found. */
export function wordPattern(vocabularies: ListeningVocabulary[]): RegExp | undefined {
  const words = [...cardsByWord(vocabularies).keys()].map(escaped)
  return words.length ? new RegExp(`\\b(${words.join('|')})\\b`, 'i') : undefined
}

/** The text in pieces, with the linked words apart. */
export function markWords(text: string, pattern?: RegExp): { text: string; isWord: boolean }[] {
  if (!pattern || !text) return [{ text, isWord: false }]
  // With one group in the pattern, every second piece is a match.
  return text.split(pattern).map((piece, i) => ({ text: piece, isWord: i % 2 === 1 }))
}
