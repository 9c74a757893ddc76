/*
 * Collects the minigames into one list of features, currently just typing.
 */
import type { Feature } from '../http'
import { typingGame } from './typing'

export const minigameFeatures: Feature[] = [typingGame]
