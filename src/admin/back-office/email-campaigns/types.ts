/*
 * Shapes of the campaign data. EmailCampaign is what the server returns, with many values that may
 * be missing, and EmailCampaignFields is what the form sends, with each value present. The list
 * page uses campaignStatuses both for its badges and for its status filter.
 */
import type { Option, Tone } from '@/admin/kit/parts'

export interface EmailCampaign {
  id: number
  name: string
  subject?: string | null
  content?: string | null
  /** Slug of the template whose texts were copied into the campaign. */
  template?: string | null
  template_info?: { name: string } | null
  recipients?: string[] | null
  recipient_type?: RecipientType | null
  /** Local time of the administrator who planned the campaign, without a time zone. */
  scheduled_at?: string | null
  /**
   * A plain string and not a union of the known values, so code that looks it up in
   * campaignStatuses must allow for no match.
   */
  status: string
  total_recipients?: number | null
  sent_count?: number | null
  failed_count?: number | null
  success_rate?: number | null
  can_be_edited?: boolean | null
  can_be_sent?: boolean | null
}

export type RecipientType = 'emails' | 'leads'

export interface EmailCampaignFields {
  name: string
  subject: string
  content: string
  template: string
  recipients: string[]
  recipient_type: RecipientType
  /**
   * Local time to the minute, such as "2999-01-01T08:00", or an empty string to send without a
   * schedule.
   */
  scheduled_at: string
}

export interface EmailCampaignStats {
  total?: number | null
  draft?: number | null
  scheduled?: number | null
  sent?: number | null
  failed?: number | null
}

/**
 * Holds a tone for each status in addition to the option's value and label. A status added here
 * appears in the filter and gets its own badge.
 */
export const campaignStatuses: readonly (Option & { tone: Tone })[] = [
  { value: 'draft', label: 'Nháp', tone: 'grey' },
  { value: 'scheduled', label: 'Đã lên lịch', tone: 'blue' },
  { value: 'sending', label: 'Đang gửi', tone: 'yellow' },
  { value: 'sent', label: 'Đã gửi', tone: 'green' },
  { value: 'failed', label: 'Thất bại', tone: 'red' },
]
