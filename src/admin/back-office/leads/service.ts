import { postOnce } from '@/admin/kit/postOnce'
import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { type Query, del, getFile, getList, path, post, put, getRecord } from '@/api/request'
import type {
  Lead,
  LeadAdmin,
  LeadFields,
  LeadImportInfo,
  LeadImportResult,
  LeadStats,
} from './types'

export const ADMIN_LEADS_API = path`/admin/leads`

export const fetchAdminLeads = (query: Query) =>
  getList<Lead>(ADMIN_LEADS_API, 'Error fetching leads:', query)

export const fetchAdminLeadStats = () =>
  getRecord<LeadStats>(path`${ADMIN_LEADS_API}/stats`, 'Error fetching stats:')

export const fetchAdminLeadAdmins = () =>
  getList<LeadAdmin>(path`${ADMIN_LEADS_API}/admins`, 'Error fetching admins:')

export const createAdminLead = (lead: LeadFields) =>
  post<Data<Lead>>(ADMIN_LEADS_API, 'Error adding lead:', lead)

export const updateAdminLead = (id: number, lead: LeadFields) =>
  put<Data<Lead>>(path`${ADMIN_LEADS_API}/${id}`, 'Error updating lead:', lead)

export const deleteAdminLead = (id: number) =>
  del(path`${ADMIN_LEADS_API}/${id}`, 'Error deleting lead:')

const bulkFailed = 'Error performing bulk action:'

export const bulkUpdateAdminLeadStatus = (lead_ids: number[], status: string) =>
  post(path`${ADMIN_LEADS_API}/bulk-update-status`, bulkFailed, { lead_ids, status })

export const assignAdminLeadsToAdmin = (lead_ids: number[], admin_id: string) =>
  post(path`${ADMIN_LEADS_API}/assign-to-admin`, bulkFailed, { lead_ids, admin_id })

export const downloadAdminLeadImportTemplate = () =>
  getFile(path`${ADMIN_LEADS_API}/import/template`, 'Error downloading template:')

export const fetchAdminLeadImportInfo = () =>
  getRecord<LeadImportInfo>(path`${ADMIN_LEADS_API}/import/info`, 'Error fetching import info:')

export const importAdminLeads = (file: File) =>
  postOnce<Data<LeadImportResult>>(
    path`${ADMIN_LEADS_API}/import`,
    'Error importing leads:',
    toFormData([['file', file]]),
  )
