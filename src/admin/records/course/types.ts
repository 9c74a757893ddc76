import type { StoredTranslations } from '@/admin/kit/translations'
import type { Lesson, Topic, Unit } from '@/records/course'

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
  units?: AdminUnit[]
}

/** What administrators write of units, topics and lessons alike. */
interface Authored {
  is_active?: boolean
  /** Stored path. */
  thumbnail?: string | null
  translations?: StoredTranslations
}

export interface AdminUnit extends Omit<Unit, keyof Authored | 'topics'>, Authored {
  topics?: AdminTopic[]
}

export interface AdminTopic extends Omit<Topic, keyof Authored | 'lessons'>, Authored {
  lessons?: AdminLesson[]
  /** The sentences that it teaches. */
  sentences?: { id: number }[]
}

export interface AdminLesson extends Omit<Lesson, keyof Authored>, Authored {
  /** Minutes. */
  duration?: number | null
}
