import type { Feature } from '../http'
import { adminStatistics } from './adminStatistics'
import { issueReports } from './issueReports'

export const backOfficeFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  adminStatistics,
  issueReports,
]
