import type { Feature } from '../http'
import { examAuthoring } from './authoring'
import { examTaking } from './taking'

export const examFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  examTaking,
  examAuthoring,
]
