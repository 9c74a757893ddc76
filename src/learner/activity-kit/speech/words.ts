import { plainWord, splitWords } from '../words'

/** The words that were recognised in a spoken answer. */
export interface PronunciationResult {
  transcript: string
  /** In spoken order, including repetitions. */
  recognizedWords: string[]
  /** Expected words that were recognised in this or an earlier recording. */
  correctWords: string[]
  /** The words of every accepted answer. */
  allWords: string[]
  /** The score as the service sent it, not rounded. */
  score?: number | null
}

/**
 * Returns the form in which spoken words are compared: `plainWord` without hyphens, accents and ligatures, because
 * speech recognition writes "Da Nang" for "Đà Nẵng".
 */
export const normalizeSpokenWord = (word: string) =>
  plainWord(word)
    .normalize('NFKD')
    .replace(/[\p{M}\u2044-]/gu, '') // "½" becomes "1", the slash U+2044 and "2"
    .replace(/đ/g, 'd')

export const splitSpokenWords = (text: string) =>
  splitWords(text).map(normalizeSpokenWord).filter(Boolean)

/** Returns the words of each accepted answer. A response can contain several answers, separated by ";". */
export const splitAnswers = (expectedText: string, expectedResponses: string[] = []) =>
  [expectedText, ...expectedResponses.flatMap((response) => response.split(';'))]
    .map(splitSpokenWords)
    .filter((words) => words.length)

/** Adds combinations of adjacent words, because "well-known" can be recognised as two words. */
const joinAdjacentWords = (words: string[]) =>
  words.flatMap((_, start) =>
    [1, 2, 3, 4].map((length) => words.slice(start, start + length).join('')),
  )

/** Adds those recognised words that occur in an accepted answer. */
export function addCorrectWords(correct: string[], answers: string[][], heard: string[]): string[] {
  const expected = new Set(answers.flat())
  return [
    ...new Set([...correct, ...joinAdjacentWords(heard).filter((word) => expected.has(word))]),
  ]
}

export const isAnswerComplete = (answers: string[][], correct: string[]) =>
  answers.some((words) => words.every((word) => correct.includes(word)))
