/*
 * Gathers the engagement features into one ordered list, in which later seeds build on rows that
 * earlier ones wrote.
 */
import type { Feature } from '../http'
import { achievements } from './achievements'
import { adminCheckins } from './adminCheckins'
import { adminCoins } from './adminCoins'
import { adminExperience } from './adminExperience'
import { adminNotifications } from './adminNotifications'
import { checkinFeature } from './checkins'
import { checklistFeature } from './checklists'
import { coins } from './coins'
import { experience } from './experience'
import { community, demoLearner, pastRewards, pastStudy } from './firstActivity'
import { notificationFeature } from './notifications'
import { rewards } from './rewards'
import { reviewing } from './reviewing'
import { social } from './social'
import { userStatistics } from './userStatistics'

/**
 * Keep `community` before `pastStudy`, which logs the lesson progress it inserts, and before
 * `pastRewards`, which pays only users who already have points.
 */
export const engagementFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  demoLearner,
  achievements,
  checklistFeature,
  notificationFeature,
  adminNotifications,
  experience,
  checkinFeature,
  coins,
  rewards,
  adminExperience,
  adminCheckins,
  adminCoins,
  social,
  reviewing,
  userStatistics,
  community,
  pastStudy,
  pastRewards,
]
