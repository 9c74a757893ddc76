import type { Feature } from '../http'
import { engagement } from './engagement'
import { achievements } from './achievements'
import { checklistFeature } from './checklists'
import { notificationFeature } from './notifications'

export const engagementFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  engagement,
  achievements,
  checklistFeature,
  notificationFeature,
]
