import type { Row } from '../store'
import type { Translations } from '../translations'

export interface Named extends Row {
  name: string
  description?: string
  translations: Translations<{ name?: string; description?: string }>
  is_active?: boolean
}

export interface Course extends Named {
  slug: string
  thumbnail: string
  author: { name: string }
  rating: number
  /** Enrolment asks for it. Sealed. */
  password: string | null
  created_at: string
  updated_at?: string
  order?: number
  is_active?: boolean
  /** Only its own learners see it. */
  is_private?: boolean
  level?: { name: string }
}

export interface Unit extends Named {
  course_id: number
  order: number
}

export interface Topic extends Named {
  unit_id: number
  order: number
  thumbnail: string
  /** What it teaches, once somebody chose that. */
  sentence_ids?: number[]
  vocabulary_ids?: number[]
}

export interface Lesson extends Named {
  topic_id: number
  order: number
  type: string
  /** What it opens; the type says of which kind. */
  content_id: number | null
}
