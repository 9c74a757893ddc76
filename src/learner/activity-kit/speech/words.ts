/** What one spoken answer came to. */
export interface PronunciationResult {
  transcript: string
  /** In spoken order, with repeats. */
  recognizedWords: string[]
  /** Expected words heard so far, over all takes, in the order in which they were first heard. */
  correctWords: string[]
  /** The words of every accepted answer. */
  allWords: string[]
  /** As the service gave it. */
  score?: number | null
}

/**
 * The form in which spoken words are compared. A sign that nobody can say, such as a lone dash, has none:
 * the result is empty.
 */
export function normalizeSpokenWord(word: string): string {
  const normalized = word
    .toLowerCase()
    .replace(/[‘’ʼ′]/g, "'")
    .replace(/[.,/#!$%^&*;:{}=\-_`~()?"“”„«»‹›‐‑‒–—―…]/g, '')
    .replace(/^'+|'+$/g, '')
  return /[\p{L}\p{N}]/u.test(normalized) ? normalized : ''
}

export const splitSpokenWords = (text: string) =>
  text.split(/\s+/).map(normalizeSpokenWord).filter(Boolean)

/** The words of each accepted answer; a response may hold several, separated by ";". */
export const splitAnswers = (expectedText: string, expectedResponses: string[] = []) =>
  [expectedText, ...expectedResponses.flatMap((response) => response.split(';'))]
    .map(splitSpokenWords)
    .filter((words) => words.length)

/** Words as the service may have heard them: "well-known" can come back as two. */
const joinAdjacentWords = (words: string[]) =>
  words.flatMap((_, start) =>
    [1, 2, 3, 4].map((length) => words.slice(start, start + length).join('')),
  )

/** The correct words so far together with those of the answers that were heard now. */
export function addCorrectWords(correct: string[], answers: string[][], heard: string[]): string[] {
  const expected = new Set(answers.flat())
  return [
    ...new Set([...correct, ...joinAdjacentWords(heard).filter((word) => expected.has(word))]),
  ]
}

export const isAnswerComplete = (answers: string[][], correct: string[]) =>
  answers.some((words) => words.every((word) => correct.includes(word)))
