export interface EmailTemplate {
  id: number
  name: string
  slug?: string | null
  subject?: string | null
  content?: string | null
  extracted_variables?: string[] | null
  is_active?: boolean | null
  campaigns_count?: number | null
  creator?: { name?: string | null } | null
  created_at_human?: string | null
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
  total?: number | null
  active?: number | null
  inactive?: number | null
}
