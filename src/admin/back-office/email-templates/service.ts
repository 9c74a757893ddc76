import type { Data } from '@/api/responses'
import { type Query, del, getList, path, post, put, getRecord } from '@/api/request'
import type { EmailTemplate, EmailTemplateFields, EmailTemplateStats } from './types'

export const ADMIN_EMAIL_TEMPLATES_API = path`/admin/email-templates`

const templatesFailed = 'Error fetching templates:'

export const fetchAdminEmailTemplates = (query: Query) =>
  getList<EmailTemplate>(ADMIN_EMAIL_TEMPLATES_API, templatesFailed, query)

export const fetchActiveAdminEmailTemplates = () =>
  getList<EmailTemplate>(path`${ADMIN_EMAIL_TEMPLATES_API}/active`, templatesFailed)

export const fetchAdminEmailTemplateStats = () =>
  getRecord<EmailTemplateStats>(path`${ADMIN_EMAIL_TEMPLATES_API}/stats`, 'Error fetching stats:')

// Pass `null` instead of a text for the log, because the form already logs failures.
export const createAdminEmailTemplate = (template: EmailTemplateFields) =>
  post<Data<EmailTemplate>>(ADMIN_EMAIL_TEMPLATES_API, null, template)

export const updateAdminEmailTemplate = (id: number, template: EmailTemplateFields) =>
  put<Data<EmailTemplate>>(path`${ADMIN_EMAIL_TEMPLATES_API}/${id}`, null, template)

export const deleteAdminEmailTemplate = (id: number) =>
  del(path`${ADMIN_EMAIL_TEMPLATES_API}/${id}`, 'Error deleting template:')

export const toggleAdminEmailTemplateStatus = (id: number) =>
  post(path`${ADMIN_EMAIL_TEMPLATES_API}/${id}/toggle-status`, 'Error toggling status:')

export const duplicateAdminEmailTemplate = (id: number) =>
  post(path`${ADMIN_EMAIL_TEMPLATES_API}/${id}/duplicate`, 'Error duplicating template:')

export const extractAdminEmailTemplateVariables = (text: { content: string; subject: string }) =>
  post<Data<string[]>>(
    path`${ADMIN_EMAIL_TEMPLATES_API}/extract-variables`,
    'Error extracting variables:',
    text,
  )
