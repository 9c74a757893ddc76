import type { StoredTranslations } from '@/admin/kit/translations'

/** A speaking exercise. Its steps are separate records. */
export interface Task {
  id: number
  name: string
  description?: string | null
  order?: number | null
  is_active?: boolean | null
  /** Path of the stored file. */
  thumbnail?: string | null
  lesson_id?: number | null
  /** The task's lesson: a single record, despite the name. Only list responses contain it. */
  lessons?: { name: string } | null
  translations?: StoredTranslations | null
}
