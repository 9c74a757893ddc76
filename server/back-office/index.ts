/*
 * Gathers the back-office features into one ordered list. The seed of emailCampaigns reads the
 * stored leads and the first email template, so it must stay after leads and emailTemplates.
 */
import type { Feature } from '../http'
import { adminStatistics } from './adminStatistics'
import { blog } from './blog'
import { apiKeys } from './apiKeys'
import { configs } from './configs'
import { emailCampaigns } from './emailCampaigns'
import { emailTemplates } from './emailTemplates'
import { files } from './files'
import { issueReports } from './issueReports'
import { affiliates } from './affiliates'
import { leads } from './leads'
import { pricePlans } from './pricePlans'

export const backOfficeFeatures: Feature[] = [
  // The initial data of the features is written in this order.
  adminStatistics,
  issueReports,
  affiliates,
  blog,
  pricePlans,
  apiKeys,
  files,
  configs,
  leads,
  emailTemplates,
  emailCampaigns,
]
