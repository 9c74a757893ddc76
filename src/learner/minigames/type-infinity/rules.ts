import { toArray } from '@/api/responses'
import type { TypeInfinitySettings, TypeInfinityStats, TypeInfinityWord } from './types'

/** Blanks in a row count as one, and none stand at the ends. */
const tidy = (text: string) => text.replace(/\s+/g, ' ').trim()

const letters = String.raw`A-Za-z0-9_\sàáảãạăắằẳẵặâấầẩẫậéèẻẽẹêếềểễệíìỉĩịóòỏõọôốồổỗộơớờởỡợúùủũụưứừửữựýỳỷỹỵđ`
const unknown = new RegExp(`[^${letters}]`, 'gi')
const unknownOrMark = new RegExp(`[^${letters}.,?!]`, 'gi')

/** The text to type: what no keyboard at hand could write is left out. */
export const cleanWordText = (text: string) =>
  tidy(text.normalize('NFC').replace(unknownOrMark, ''))

export const withCleanText = (words: TypeInfinityWord[] | null | undefined): TypeInfinityWord[] =>
  toArray(words).map((word) => ({ ...word, text: cleanWordText(word.text) }))

/** Two texts match when these are equal: neither capitals nor punctuation decide. */
export const normalizeForMatch = (text: string) =>
  tidy(text.normalize('NFC').toLowerCase().replace(unknown, ''))

/**
 * Typed text from its first letter on. A text counts as soon as its words are right, so the full stop that its
 * writer still adds lands at the start of the next one.
 */
export const fromFirstLetter = (typed: string) => typed.replace(/^[\p{P}\p{S}\s]+/u, '')

export const isMatch = (typed: string, word: TypeInfinityWord) =>
  typed.trim() !== '' && normalizeForMatch(typed) === normalizeForMatch(word.text)

const WORD_TIME_LIMITS = {
  vocabulary: { easy: 20, medium: 15, hard: 10 },
  sentence: { easy: 30, medium: 25, hard: 20 },
}

export const isVocabulary = ({ type }: TypeInfinityWord) => type === 'vocabulary'

export const timeLimitOf = (word: TypeInfinityWord, { difficulty }: TypeInfinitySettings) =>
  WORD_TIME_LIMITS[isVocabulary(word) ? 'vocabulary' : 'sentence'][difficulty]

export const percentOf = (part: number, whole: number) =>
  whole ? Math.round((part / whole) * 100) : 100

export const wordsPerMinute = ({ total_words, duration_seconds }: TypeInfinityStats) =>
  duration_seconds ? Math.round(total_words / (duration_seconds / 60)) : 0

const levels = [
  ['master', 95, 60],
  ['expert', 90, 45],
  ['advanced', 80, 30],
  ['intermediate', 70, 20],
] as const

export const typistLevel = (stats: TypeInfinityStats) =>
  levels.find(
    ([, accuracy, speed]) =>
      stats.accuracy_percentage >= accuracy && wordsPerMinute(stats) >= speed,
  )?.[0] ?? 'beginner'
