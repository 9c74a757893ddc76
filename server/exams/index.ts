import type { Feature } from '../http'
import { examAuthoring } from './authoring'
import { examTaking } from './taking'

export const examFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  examTaking,
  examAuthoring,
]
