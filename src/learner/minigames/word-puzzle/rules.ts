import { toShuffled } from '@/learner/activity-kit/shuffle'
import { toSpliced } from '@/ui/toSpliced'

export interface PuzzleWord {
  word: string
  /** Start of the translation keys of the meaning and the hint. */
  key: string
  emoji: string
}

const emojis = {
  APPLE: '🍎',
  HOUSE: '🏠',
  WATER: '💧',
  HAPPY: '😊',
  SCHOOL: '🏫',
  FRIEND: '👫',
  FLOWER: '🌸',
  MUSIC: '🎵',
  BOOK: '📚',
  SMILE: '😄',
  DREAM: '💭',
  HEART: '❤️',
  LIGHT: '💡',
  PEACE: '☮️',
  OCEAN: '🌊',
}
const words: PuzzleWord[] = Object.entries(emojis).map(([word, emoji]) => ({
  word,
  key: word.toLowerCase(),
  emoji,
}))
export const wordCount = words.length
export const hintCount = 3

export interface PuzzleGame {
  puzzle: PuzzleWord
  /** The letters of the word in random order. Placed letters leave a gap, so that the others don't move. */
  pool: string[]
  /** The positions of the placed letters in the pool. */
  answer: number[]
  status: 'playing' | 'correct' | 'wrong' | 'completed'
  secondsLeft: number
  isHintShown: boolean
  hintsUsed: number
  score: number
  streak: number
  bestStreak: number
  level: number
  /** The words solved since the last restart. */
  completed: string[]
}

type RunProgress = Omit<
  PuzzleGame,
  'puzzle' | 'pool' | 'answer' | 'status' | 'secondsLeft' | 'isHintShown'
>

/** Starts the next word. The level rises after every third solved word. */
export function startNextWord(progress: RunProgress): PuzzleGame {
  const remainingWords = words.filter(({ word }) => !progress.completed.includes(word))
  const puzzle = remainingWords[Math.floor(Math.random() * remainingWords.length)]!
  const level = Math.floor(progress.completed.length / 3) + 1
  return {
    ...progress,
    level,
    puzzle,
    pool: toShuffled(Array.from(puzzle.word)),
    answer: [],
    status: 'playing',
    secondsLeft: 60 + 10 * level,
    isHintShown: false,
  }
}

export const createGame = () =>
  startNextWord({ hintsUsed: 0, score: 0, streak: 0, bestStreak: 0, level: 1, completed: [] })

export const isAnswerFull = ({ answer, puzzle }: PuzzleGame) => answer.length === puzzle.word.length

export const canMoveLetters = (game: PuzzleGame) => game.status === 'playing' && !isAnswerFull(game)

export const placeLetter = (game: PuzzleGame, poolIndex: number): PuzzleGame => ({
  ...game,
  answer: [...game.answer, poolIndex],
})

/** Returns a letter to its gap in the pool. */
export const returnLetter = (game: PuzzleGame, answerIndex: number): PuzzleGame => ({
  ...game,
  answer: toSpliced(game.answer, answerIndex, 1),
})

/** Shuffles the letters that aren't placed. The gaps stay where they are. */
export function shufflePool(game: PuzzleGame): PuzzleGame {
  const { pool, answer } = game
  const freeLetters = toShuffled(pool.filter((_, i) => !answer.includes(i)))
  return {
    ...game,
    pool: pool.map((letter, i) => (answer.includes(i) ? letter : freeLetters.pop()!)),
  }
}

export const canShowHint = (game: PuzzleGame) => game.hintsUsed < hintCount && !game.isHintShown

export const showHint = (game: PuzzleGame): PuzzleGame => ({
  ...game,
  isHintShown: true,
  hintsUsed: game.hintsUsed + 1,
})

export const countDown = (game: PuzzleGame): PuzzleGame =>
  game.secondsLeft > 1
    ? { ...game, secondsLeft: game.secondsLeft - 1 }
    : { ...game, secondsLeft: 0, status: 'wrong', streak: 0 }

export const isAnswerCorrect = ({ answer, pool, puzzle }: PuzzleGame) =>
  answer.map((poolIndex) => pool[poolIndex]).join('') === puzzle.word

export const calculatePoints = ({ secondsLeft, hintsUsed, streak, level }: PuzzleGame) =>
  100 + 2 * secondsLeft - 10 * hintsUsed + 5 * streak + 20 * level

export const markCorrect = (game: PuzzleGame, points: number): PuzzleGame => ({
  ...game,
  status: 'correct',
  score: game.score + points,
  streak: game.streak + 1,
  bestStreak: Math.max(game.bestStreak, game.streak + 1),
  completed: [...game.completed, game.puzzle.word],
})

export const markWrong = (game: PuzzleGame): PuzzleGame => ({ ...game, status: 'wrong', streak: 0 })

/** Starts the same word again, with at least 30 seconds. */
export const retryWord = (game: PuzzleGame): PuzzleGame => ({
  ...game,
  status: 'playing',
  answer: [],
  pool: toShuffled(Array.from(game.puzzle.word)),
  secondsLeft: Math.max(30, game.secondsLeft),
})
