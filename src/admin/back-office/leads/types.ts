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

/** What the form sends: every field, an empty one as the empty text. */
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

/** Somebody whom leads can be assigned to. */
export interface LeadAdmin {
  id: number
  name: string
  email: string
}

/** The columns that an import reads, each with its description. */
export interface LeadImportInfo {
  required_fields?: Record<string, string> | null
  optional_fields?: Record<string, string> | null
}

export interface LeadImportResult {
  imported: number
  skipped: number
  total_processed: number
  /** How many rows failed. */
  errors: number
  /** What is wrong with each refused row, by its number in the file. */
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
