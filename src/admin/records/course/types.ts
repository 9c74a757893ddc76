import type { StoredTranslations } from '@/admin/kit/translations'
import type { Unit } from '@/records/course'

export interface AdminCourse {
  id: number
  name: string
  description?: string | null
  order?: number
  thumbnail?: string | null
  is_active?: boolean
  is_private?: boolean
  has_password?: boolean
  translations?: StoredTranslations
  enrollment?: { students_count: number }
  /** Only in the list of protected courses. */
  enrollments_count?: number
  updated_at?: string
  level?: { name: string } | null
  /** Only when asked for. */
  units?: Unit[]
}
