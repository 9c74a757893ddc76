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
  /** The encrypted password that learners need to enrol. */
  password: string | null
  created_at: string
  updated_at?: string
  order: number
  is_active?: boolean
  /** Only enrolled learners see a private course. */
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
  /** The attached sentences and words. Undefined until an administrator changes them. */
  sentence_ids?: number[]
  vocabulary_ids?: number[]
}

export interface Lesson extends Named {
  topic_id: number
  order: number
  type: string
  /** The id of the exam, task or other record that the lesson opens. `type` says which kind of record. */
  content_id: number | null
}
