import type { Feature } from '../http'
import { adminStatistics } from './adminStatistics'
import { apiKeys } from './apiKeys'
import { configs } from './configs'
import { files } from './files'
import { issueReports } from './issueReports'
import { affiliates } from './affiliates'

export const backOfficeFeatures: Feature[] = [
  // One a line. Their first data is written in this order.
  adminStatistics,
  issueReports,
  affiliates,
  apiKeys,
  files,
  configs,
]
