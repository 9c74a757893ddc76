export interface EmailTemplate {
  id: number
  name: string
  slug?: string | null
  subject?: string | null
  content?: string | null
  extracted_variables?: string[] | null
  is_active?: boolean
  campaigns_count?: number
  creator?: { name?: string } | null
  created_at_human?: string
}

export interface EmailTemplateFields {
  name: string
  slug: string
  subject: string
  content: string
  variables: string[]
  is_active: boolean
}

export interface EmailTemplateStats {
  total?: number
  active?: number
  inactive?: number
}
