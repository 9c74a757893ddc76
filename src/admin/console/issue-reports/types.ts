import { CircleCheck, CircleX, Clock, LoaderCircle, type LucideIcon } from 'lucide-react'
import type { Tone } from '@/admin/kit/parts'

export type IssueReportStatus = 'pending' | 'in_progress' | 'resolved' | 'rejected'

/** A problem that a learner has reported. */
export interface IssueReport {
  id: number
  user?: { name: string; email: string } | null
  lesson?: { name: string } | null
  task?: { name: string; type: string } | null
  content: string
  status: IssueReportStatus
  /** A note from the administrator to the learner. */
  admin_notes?: string | null
  browser_info?: string | null
  device_info?: string | null
  /** Complete URL of the picture. */
  screenshot_url?: string | null
  created_at: string
}

export const ISSUE_REPORT_STATUSES: {
  value: IssueReportStatus
  label: string
  tone: Tone
  icon: LucideIcon
}[] = [
  { value: 'pending', label: 'Đang chờ', tone: 'yellow', icon: Clock },
  { value: 'in_progress', label: 'Đang xử lý', tone: 'blue', icon: LoaderCircle },
  { value: 'resolved', label: 'Đã giải quyết', tone: 'green', icon: CircleCheck },
  { value: 'rejected', label: 'Đã từ chối', tone: 'red', icon: CircleX },
]

export const findIssueReportStatus = (status: string) =>
  ISSUE_REPORT_STATUSES.find(({ value }) => value === status)
