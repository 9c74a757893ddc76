import type { Feature } from '../http'
import { achievements } from './achievements'
import { checkinFeature } from './checkins'
import { checklistFeature } from './checklists'
import { coins } from './coins'
import { experience } from './experience'
import { community, demoLearner } from './firstActivity'
import { notificationFeature } from './notifications'
import { reviewing } from './reviewing'
import { social } from './social'
import { userStatistics } from './userStatistics'

export const engagementFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  demoLearner,
  achievements,
  checklistFeature,
  notificationFeature,
  experience,
  checkinFeature,
  coins,
  social,
  reviewing,
  userStatistics,
  community,
]
