export interface AdminNotification {
  id: number
  title?: string | null
  content?: string | null
  is_global?: boolean | null
  recipient_id?: number | null
  sender?: { name?: string | null; avatar?: string | null } | null
  created_at: string
}

export type TargetKind = 'individual' | 'multiple' | 'role' | 'global'
