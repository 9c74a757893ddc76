import type { Feature } from '../http'
import { typingGame } from './typing'

export const minigameFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  typingGame,
]
