import { toShuffled } from '@/learner/activity-kit/shuffle'

export interface MemoryCardWord {
  id: number
  word: string
  word_vn: string
  image: string
  /** Address of a file in the client's `public` folder. */
  audio: string
}

const createWord = (id: number, word: string, word_vn: string, image: string): MemoryCardWord => ({
  id,
  word,
  word_vn,
  image,
  audio: `/audio/${word}.mp3`,
})

const words = [
  createWord(1, 'apple', 'táo', '🍎'),
  createWord(2, 'book', 'sách', '📚'),
  createWord(3, 'cat', 'mèo', '🐱'),
  createWord(4, 'dog', 'chó', '🐶'),
  createWord(5, 'house', 'nhà', '🏠'),
  createWord(6, 'car', 'xe hơi', '🚗'),
]
export const pairCount = words.length

export interface MemoryCard {
  id: string
  type: 'word' | 'image'
  vocab: MemoryCardWord
}

export interface MemoryGame {
  cards: MemoryCard[]
  /** The cards turned in the current move, two at most. */
  faceUp: MemoryCard[]
  /** Ids of the words whose pairs were found. */
  foundIds: number[]
  moves: number
  seconds: number
  /** True after the learner has turned the first card. The clock starts then. */
  isStarted: boolean
  isCompleted: boolean
}

export const dealCards = (): MemoryGame => ({
  cards: toShuffled(
    words.flatMap((vocab) => [
      { id: `word-${vocab.id}`, type: 'word' as const, vocab },
      { id: `image-${vocab.id}`, type: 'image' as const, vocab },
    ]),
  ),
  faceUp: [],
  foundIds: [],
  moves: 0,
  seconds: 0,
  isStarted: false,
  isCompleted: false,
})

/** Moves and time don't count, so that every finished game has the same score. */
export const calculateScore = ({ foundIds }: MemoryGame) => foundIds.length * 100

const isPairFound = ({ foundIds }: MemoryGame, { vocab }: MemoryCard) => foundIds.includes(vocab.id)

export const isFaceUp = (game: MemoryGame, card: MemoryCard) =>
  isPairFound(game, card) || game.faceUp.includes(card)

export const canTurnCard = (game: MemoryGame, card: MemoryCard) =>
  game.faceUp.length < 2 && !isFaceUp(game, card)

export function turnCard(game: MemoryGame, card: MemoryCard): MemoryGame {
  const faceUp = [...game.faceUp, card]
  const moves = game.moves + (faceUp.length === 2 ? 1 : 0)
  return { ...game, faceUp, moves, isStarted: true }
}

export const isPair = ({ faceUp: [first, second] }: MemoryGame) =>
  !!first && first.vocab.id === second?.vocab.id

/** Ends a move: a pair stays face up, and other cards are turned back. */
export const endMove = (game: MemoryGame): MemoryGame => ({
  ...game,
  faceUp: [],
  foundIds: isPair(game) ? [...game.foundIds, game.faceUp[0]!.vocab.id] : game.foundIds,
})
