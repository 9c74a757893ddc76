/** Courses as learners and administrators read them, with their fields as the API names them. */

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

interface Titled {
  /** Some answers carry it beside the name; the lesson opened last copies it. */
  title?: string
}

export interface Unit extends Titled {
  id: number
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number
  topics?: Topic[]
}

export interface Topic extends Titled {
  id: number
  unit_id?: number
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number
  thumbnail?: string | null
  vocabularies_count?: number
  sentences_count?: number
  lessons?: Lesson[]
}

export type LessonType =
  | 'task'
  | 'flashcard'
  | 'listening'
  | 'writing'
  | 'speaking'
  | 'translation'
  | 'conversation'
  | 'exam'
  | 'quick'

/** A linked record as trees carry it. */
export interface LinkedRecord {
  id: number
  name?: string
  title?: string
}

type Link = LinkedRecord | null

/** What a lesson opens: a single record, or the first of a list. */
export interface LessonContent {
  task?: Link
  tasks?: Link[]
  flashcard?: Link
  flashcards?: Link[]
  listening_exercise?: Link
  listening_exercises?: Link[]
  conversation?: Link
  conversations?: Link[]
  exam?: Link
  exams?: Link[]
}

export interface Lesson extends LessonContent, Titled {
  id: number
  topic_id: number
  name: string
  slug?: string
  type: LessonType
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
  studied_items?: unknown[]
}

/** The lesson opened last. Who wrote it decides which fields it has beside `id`. */
export type RecentlyAccessedLesson = { id: number } & Partial<Lesson>
