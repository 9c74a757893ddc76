import { omitEmpty } from '@/api/query'
import { del, getList, path, put } from '@/api/request'
import type { IssueReport } from './types'

const ADMIN_ISSUE_REPORTS_API = path`/admin/issue-reports`

export const fetchAdminIssueReports = (filters: { status: string }) =>
  getList<IssueReport>(ADMIN_ISSUE_REPORTS_API, 'Error fetching issue reports:', omitEmpty(filters))

/** The fields that an administrator can change. */
export type IssueReportUpdate = Pick<IssueReport, 'status' | 'admin_notes'>

export const updateAdminIssueReport = (id: number, fields: IssueReportUpdate) =>
  put(path`${ADMIN_ISSUE_REPORTS_API}/${id}`, 'Error updating issue report:', fields)

export const deleteAdminIssueReport = (id: number) =>
  del(path`${ADMIN_ISSUE_REPORTS_API}/${id}`, 'Error deleting issue report:')
