import type { Feature } from '../http'
import { typingGame } from './typing'

export const minigameFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  typingGame,
]
