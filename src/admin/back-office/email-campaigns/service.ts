/*
 * Requests for the e-mail campaigns, all built on one base path. Reads and row actions pass a text
 * for the log, whereas create and update leave logging to the form. The functions let failures
 * through to their callers, which choose the message to show.
 */
import type { Data } from '@/api/responses'
import { type Query, del, getList, path, post, put, getRecord } from '@/api/request'
import type { Lead } from '../leads/types'
import type { EmailCampaign, EmailCampaignFields, EmailCampaignStats } from './types'

export const ADMIN_EMAIL_CAMPAIGNS_API = path`/admin/email-campaigns`

export const fetchAdminEmailCampaigns = (query: Query) =>
  getList<EmailCampaign>(ADMIN_EMAIL_CAMPAIGNS_API, 'Error fetching campaigns:', query)

export const fetchAdminEmailCampaignStats = () =>
  getRecord<EmailCampaignStats>(path`${ADMIN_EMAIL_CAMPAIGNS_API}/stats`, 'Error fetching stats:')

/**
 * Both filters are optional. The campaign form passes none, so that it can offer leads of any
 * status and source.
 */
export const fetchAdminEmailCampaignLeads = (query?: { status?: string; source?: string }) =>
  getList<Lead>(path`${ADMIN_EMAIL_CAMPAIGNS_API}/leads`, 'Error fetching leads:', query)

// Pass `null` instead of a text for the log, because the form already logs failures.
export const createAdminEmailCampaign = (campaign: EmailCampaignFields) =>
  post<Data<EmailCampaign>>(ADMIN_EMAIL_CAMPAIGNS_API, null, campaign)

/**
 * Replaces the fields of an existing campaign. The response holds the saved campaign, which the
 * list page hands to its records. Logging is left to the form, as with creating.
 */
export const updateAdminEmailCampaign = (id: number, campaign: EmailCampaignFields) =>
  put<Data<EmailCampaign>>(path`${ADMIN_EMAIL_CAMPAIGNS_API}/${id}`, null, campaign)

export const deleteAdminEmailCampaign = (id: number) =>
  del(path`${ADMIN_EMAIL_CAMPAIGNS_API}/${id}`, 'Error deleting campaign:')

/**
 * Has no body: the server works with the stored campaign, so changes that are still unsaved in a
 * form have no part in it.
 */
export const sendAdminEmailCampaign = (id: number) =>
  post(path`${ADMIN_EMAIL_CAMPAIGNS_API}/${id}/send`, 'Error sending campaign:')

export const cancelAdminEmailCampaignSchedule = (id: number) =>
  post(path`${ADMIN_EMAIL_CAMPAIGNS_API}/${id}/cancel-schedule`, 'Error canceling schedule:')

export const duplicateAdminEmailCampaign = (id: number) =>
  post(path`${ADMIN_EMAIL_CAMPAIGNS_API}/${id}/duplicate`, 'Error duplicating campaign:')
