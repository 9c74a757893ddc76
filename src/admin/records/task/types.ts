import type { StoredTranslations } from '@/admin/kit/translations'

/** A spoken drill as administrators see it; its steps are records of their own. */
export interface Task {
  id: number
  name: string
  description?: string | null
  order?: number | null
  is_active?: boolean | null
  /** Stored path. */
  thumbnail?: string | null
  lesson_id?: number | null
  /** The one lesson that it belongs to, in lists. */
  lessons?: { name: string } | null
  translations?: StoredTranslations | null
}
