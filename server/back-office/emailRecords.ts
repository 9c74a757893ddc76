import type { Row, Store, Table } from '../store'

export interface EmailTemplate extends Row {
  name: string
  slug: string
  subject: string
  content: string
  variables: string[]
  is_active: boolean
  created_by: number
  created_at: string
  updated_at: string
}

export const templateRecords = (store: Store): Table<EmailTemplate> => store.table('emailTemplates')

export interface EmailCampaign extends Row {
  name: string
  subject: string
  content: string
  template: string
  recipients: string[]
  recipient_type: string
  /** A Vietnamese local time such as "2026-12-24T08:00". Empty if the campaign has no schedule. */
  scheduled_at: string
  sent_at: string
  created_at: string
}

export const campaignRecords = (store: Store): Table<EmailCampaign> => store.table('emailCampaigns')

/** Returns the fields in which a copy differs from the original record. */
export const createCopyFields = ({ name }: { name: string }) => ({
  id: undefined,
  name: `${name} (bản sao)`,
  created_at: new Date().toISOString(),
})
