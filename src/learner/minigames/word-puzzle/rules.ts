import { shuffled } from '@/learner/activity-kit/shuffle'
import { toSpliced } from '@/ui/toSpliced'

export interface PuzzleWord {
  word: string
  /** Names its meaning and its hint in the catalogues. */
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
  current: PuzzleWord
  /** Letters still to place. */
  pool: string[]
  /** Letters placed, each with the place in the pool that it came from. */
  answer: { letter: string; from: number }[]
  status: 'playing' | 'correct' | 'wrong' | 'completed'
  seconds: number
  isHintShown: boolean
  hintsUsed: number
  score: number
  streak: number
  bestStreak: number
  level: number
  /** The words solved in this run. */
  completed: string[]
}

type Run = Omit<PuzzleGame, 'current' | 'pool' | 'answer' | 'status' | 'seconds' | 'isHintShown'>

/** The next word, at the level that the solved ones have earned. */
export function drawWord(run: Run): PuzzleGame {
  const open = words.filter(({ word }) => !run.completed.includes(word))
  const current = open[Math.floor(Math.random() * open.length)]!
  const level = Math.floor(run.completed.length / 3) + 1
  return {
    ...run,
    level,
    current,
    pool: shuffled(Array.from(current.word)),
    answer: [],
    status: 'playing',
    seconds: 60 + 10 * level,
    isHintShown: false,
  }
}

export const newGame = () =>
  drawWord({ hintsUsed: 0, score: 0, streak: 0, bestStreak: 0, level: 1, completed: [] })

/** The row is full and waits for its judgement. */
export const isFull = ({ answer, current }: PuzzleGame) => answer.length === current.word.length

/** Letters can be moved, and the clock runs. */
export const isOpen = (game: PuzzleGame) => game.status === 'playing' && !isFull(game)

export const placeLetter = (game: PuzzleGame, from: number): PuzzleGame => ({
  ...game,
  pool: toSpliced(game.pool, from, 1),
  answer: [...game.answer, { letter: game.pool[from]!, from }],
})

/** Puts a letter back where it came from, or at the end of a pool that has become shorter. */
export function takeBack(game: PuzzleGame, place: number): PuzzleGame {
  const { letter, from } = game.answer[place]!
  return {
    ...game,
    pool: toSpliced(game.pool, from, 0, letter),
    answer: toSpliced(game.answer, place, 1),
  }
}

export const shufflePool = (game: PuzzleGame): PuzzleGame => ({
  ...game,
  pool: shuffled(game.pool),
})

export const canHint = (game: PuzzleGame) => game.hintsUsed < hintCount && !game.isHintShown

export const showHint = (game: PuzzleGame): PuzzleGame => ({
  ...game,
  isHintShown: true,
  hintsUsed: game.hintsUsed + 1,
})

export const passSecond = (game: PuzzleGame): PuzzleGame =>
  game.seconds > 1
    ? { ...game, seconds: game.seconds - 1 }
    : { ...game, seconds: 0, status: 'wrong', streak: 0 }

export const isRight = ({ answer, current }: PuzzleGame) =>
  answer.map(({ letter }) => letter).join('') === current.word

/** What the full row is worth if it is right. */
export const pointsOf = ({ seconds, hintsUsed, streak, level }: PuzzleGame) =>
  100 + 2 * seconds - 10 * hintsUsed + 5 * streak + 20 * level

export const solve = (game: PuzzleGame, points: number): PuzzleGame => ({
  ...game,
  status: 'correct',
  score: game.score + points,
  streak: game.streak + 1,
  bestStreak: Math.max(game.bestStreak, game.streak + 1),
  completed: [...game.completed, game.current.word],
})

export const miss = (game: PuzzleGame): PuzzleGame => ({ ...game, status: 'wrong', streak: 0 })

/** The same word once more, with half a minute at least. */
export const tryAgain = (game: PuzzleGame): PuzzleGame => ({
  ...game,
  status: 'playing',
  answer: [],
  pool: shuffled(Array.from(game.current.word)),
  seconds: Math.max(30, game.seconds),
})
