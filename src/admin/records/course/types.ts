import type { StoredTranslations } from '@/admin/kit/translations'
import type { Lesson, Topic, Unit } from '@/records/course'

export interface AdminCourse {
  id: number
  name: string
  description?: string | null
  order?: number | null
  thumbnail?: string | null
  is_active?: boolean | null
  is_private?: boolean | null
  has_password?: boolean | null
  translations?: StoredTranslations | null
  enrollment?: { students_count: number } | null
  /** Only in the list of protected courses. */
  enrollments_count?: number | null
  updated_at?: string | null
  level?: { name: string } | null
  /** Only if the request asked for the units. */
  units?: AdminUnit[] | null
}

/** Fields that administrators edit in units, topics and lessons. */
interface Authored {
  is_active?: boolean | null
  /** Path of the stored file. */
  thumbnail?: string | null
  translations?: StoredTranslations | null
}

export interface AdminUnit extends Omit<Unit, keyof Authored | 'topics'>, Authored {
  topics?: AdminTopic[] | null
}

export interface AdminTopic extends Omit<Topic, keyof Authored | 'lessons'>, Authored {
  lessons?: AdminLesson[] | null
  /** The sentences that the topic teaches. */
  sentences?: { id: number }[] | null
}

export interface AdminLesson extends Omit<Lesson, keyof Authored>, Authored {
  /** Minutes. */
  duration?: number | null
}
