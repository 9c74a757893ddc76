/** Types of courses. The fields have the same names as in the API. */

import { toArray } from '@/api/responses'

export interface Translated {
  name?: string | null
  description?: string | null
}

export interface CourseProgress {
  completed_lessons_count: number
  completion_percentage: number
  is_completed: boolean
  /** Whole seconds as decimal text. */
  total_study_time: string
}

/** A course as the API returns it to a learner. Lists of courses omit `units`. */
export interface Course {
  id: number
  slug: string
  name: string
  description?: string | null
  translations?: Translated | null
  thumbnail?: string | null
  author?: { name: string } | null
  rating?: number | string | null
  lessons_count?: number | null
  is_favorite?: boolean | null
  has_password?: boolean | null
  enrollment?: { is_enrolled: boolean } | null
  progress?: CourseProgress | null
  units?: Unit[] | null
  detailed_description?: string | null
  prerequisites?: string | null
}

interface Tree {
  units?:
    | { topics?: { lessons?: { lesson_progresses?: unknown[] | null }[] | null }[] | null }[]
    | null
}

/**
 * Replaces missing lists in a course's units with empty ones, because the server may send null for
 * an empty list.
 */
export function fillMissingLists<C extends Tree>(course: C): C {
  if (!('units' in course)) return course
  const units = toArray(course.units).map((unit) => ({
    ...unit,
    topics: toArray(unit.topics).map((topic) => ({
      ...topic,
      lessons: toArray(topic.lessons).map((lesson) => ({
        ...lesson,
        lesson_progresses: toArray(lesson.lesson_progresses),
      })),
    })),
  }))
  return { ...course, units }
}

interface Titled {
  /** Some responses contain a title in addition to the name. */
  title?: string | null
}

export interface Unit extends Titled {
  id: number
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number | null
  topics?: Topic[] | null
}

export interface Topic extends Titled {
  id: number
  unit_id?: number | null
  name: string
  description?: string | null
  translations?: Translated | null
  order?: number | null
  thumbnail?: string | null
  vocabularies_count?: number | null
  sentences_count?: number | null
  lessons?: Lesson[] | null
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

/** A record to which a lesson in a course links. */
export interface LinkedRecord {
  id: number
  name?: string | null
  title?: string | null
}

type Link = LinkedRecord | null

export type LessonContentName =
  | 'task'
  | 'flashcard'
  | 'listening_exercise'
  | 'conversation'
  | 'exam'

/** A lesson has its content in a field such as `exam`, or in a list such as `exams`, whose first record is used. */
export type LessonContent = { [name in LessonContentName]?: Link } & {
  [name in `${LessonContentName}s`]?: Link[] | null
}

export interface Lesson extends LessonContent, Titled {
  id: number
  topic_id: number
  name: string
  slug?: string | null
  type: LessonType
  description?: string | null
  translations?: Translated | null
  thumbnail?: string | null
  order?: number | null
  /** The first entry is the learner's own. */
  lesson_progresses?: LessonProgress[] | null
}

export interface LessonProgress {
  completed?: boolean | number | null
  study_time?: number | string | null
  /** Seconds of `study_time` from unfinished attempts. Only the copy on this device contains them. */
  unfinished_study_time?: number
  completed_at?: string | null
  started_at?: string | null
  last_accessed_at?: string | null
  studied_items?: unknown[] | null
}

/** The lesson that the learner opened last. Only `id` is always present. */
export type RecentlyAccessedLesson = { id: number } & Partial<Lesson>
