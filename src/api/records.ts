/** The records that more than one layer reads, with their fields as the API names them. */

export interface Translated {
  name?: string
  description?: string
}

export interface CourseProgress {
  completed_lessons_count: number
  completion_percentage: number
  is_completed: boolean
  /** Whole seconds as decimal text. */
  total_study_time: string
}

/** The learner's view of a course; `units` come only with a single course. */
export interface Course {
  id: number
  slug: string
  name: string
  description?: string
  translations?: Translated | null
  thumbnail?: string | null
  author?: { name: string } | null
  rating?: number | string | null
  lessons_count?: number
  is_favorite?: boolean
  has_password?: boolean
  enrollment?: { is_enrolled: boolean } | null
  progress?: CourseProgress | null
  units?: Unit[]
  detailed_description?: string | null
  prerequisites?: string | null
}

export interface Unit {
  id: number
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number
  topics?: Topic[]
}

export interface Topic {
  id: number
  unit_id?: number
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number
  lessons?: Lesson[]
}

export interface Lesson {
  id: number
  topic_id: number
  name: string
  type: string
  description?: string | null
  translations?: Translated | null
  thumbnail?: string | null
  order?: number
  /** The first entry is the learner's own. */
  lesson_progresses?: LessonProgress[]
}

export interface LessonProgress {
  completed?: boolean | number
  study_time?: number | string | null
  completed_at?: string | null
  started_at?: string | null
  last_accessed_at?: string | null
}

/** The lesson opened last. Who wrote it decides which fields it has beside `id`. */
export type RecentlyAccessedLesson = { id: number } & Partial<Lesson>

export interface User {
  id: number
  name: string
  email: string
  avatar?: string | null
  role: 'user' | 'admin'
  native_language?: string | null
  referral_code?: string
  experience?: { current_level?: number } | null
  course_active?: number | null
  course?: Course | null
  recently_accessed_lesson?: RecentlyAccessedLesson | null
}
