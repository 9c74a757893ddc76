import type { Feature } from '../http'
import { speakingTasks } from './tasks'
import { listening } from './listening'
import { scoring } from './scoring'

export const exerciseFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  speakingTasks,
  listening,
  scoring,
]
