import type { Option, Tone } from '@/admin/kit/parts'

export interface Lead {
  id: number
  name: string
  email: string
  phone?: string | null
  source?: string | null
  status?: string | null
  assigned_to?: number | null
  assigned_admin?: { name: string } | null
  notes?: string | null
  created_at?: string | null
}

/** The form sends all of these fields, including empty ones. */
export type LeadFields = Record<
  'name' | 'email' | 'phone' | 'source' | 'status' | 'assigned_to' | 'notes',
  string
>

export interface LeadStats {
  total?: number | null
  contacted?: number | null
  qualified?: number | null
  converted?: number | null
}

/** An administrator to whom leads can be assigned. */
export interface LeadAdmin {
  id: number
  name: string
  email: string
}

/** Describes the columns of an import file, by column name. */
export interface LeadImportInfo {
  required_fields?: Record<string, string> | null
  optional_fields?: Record<string, string> | null
}

export interface LeadImportResult {
  imported: number
  skipped: number
  total_processed: number
  /** Number of rows that failed. */
  errors: number
  /** The errors of each refused row, with the row's number in the file. */
  validation_failures?: { row: number; errors: string[] }[] | null
}

export const leadStatuses: readonly (Option & { tone: Tone })[] = [
  { value: 'new', label: 'Mới', tone: 'blue' },
  { value: 'contacted', label: 'Đã liên hệ', tone: 'yellow' },
  { value: 'qualified', label: 'Đủ điều kiện', tone: 'green' },
  { value: 'converted', label: 'Đã chuyển đổi', tone: 'purple' },
]

export const leadSources: readonly Option[] = [
  { value: 'website', label: 'Website' },
  { value: 'facebook', label: 'Facebook' },
  { value: 'google', label: 'Google' },
  { value: 'referral', label: 'Giới thiệu' },
  { value: 'other', label: 'Khác' },
]
