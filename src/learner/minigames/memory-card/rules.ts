import { shuffled } from '@/learner/activity-kit/shuffle'

export interface MemoryCardWord {
  id: number
  word: string
  word_vn: string
  image: string
  /** Among the client's own files. */
  audio: string
}

const word = (id: number, word: string, word_vn: string, image: string): MemoryCardWord => ({
  id,
  word,
  word_vn,
  image,
  audio: `/audio/${word}.mp3`,
})

const words = [
  word(1, 'apple', 'táo', '🍎'),
  word(2, 'book', 'sách', '📚'),
  word(3, 'cat', 'mèo', '🐱'),
  word(4, 'dog', 'chó', '🐶'),
  word(5, 'house', 'nhà', '🏠'),
  word(6, 'car', 'xe hơi', '🚗'),
]
export const pairCount = words.length

export interface MemoryCard {
  id: string
  type: 'word' | 'image'
  vocab: MemoryCardWord
}

export interface MemoryGame {
  cards: MemoryCard[]
  /** The cards turned in this attempt, two at most. */
  faceUp: MemoryCard[]
  /** Ids of the words whose pair was found. */
  found: number[]
  moves: number
  seconds: number
  /** The clock runs from the first card on. */
  isStarted: boolean
  isCompleted: boolean
}

export const deal = (): MemoryGame => ({
  cards: shuffled(
    words.flatMap((vocab) => [
      { id: `word-${vocab.id}`, type: 'word' as const, vocab },
      { id: `image-${vocab.id}`, type: 'image' as const, vocab },
    ]),
  ),
  faceUp: [],
  found: [],
  moves: 0,
  seconds: 0,
  isStarted: false,
  isCompleted: false,
})

export const scoreOf = ({ found }: MemoryGame) => found.length * 100

const isFound = ({ found }: MemoryGame, { vocab }: MemoryCard) => found.includes(vocab.id)

export const isFaceUp = (game: MemoryGame, card: MemoryCard) =>
  isFound(game, card) || game.faceUp.includes(card)

export const canTurn = (game: MemoryGame, card: MemoryCard) =>
  game.faceUp.length < 2 && !isFaceUp(game, card)

export function turn(game: MemoryGame, card: MemoryCard): MemoryGame {
  const faceUp = [...game.faceUp, card]
  const moves = game.moves + (faceUp.length === 2 ? 1 : 0)
  return { ...game, faceUp, moves, isStarted: true }
}

export const isPair = ({ faceUp: [one, other] }: MemoryGame) =>
  !!one && one.vocab.id === other?.vocab.id

/** Ends an attempt: a pair stays, anything else turns back. */
export const settle = (game: MemoryGame): MemoryGame => ({
  ...game,
  faceUp: [],
  found: isPair(game) ? [...game.found, game.faceUp[0]!.vocab.id] : game.found,
})
