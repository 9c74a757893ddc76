import type { Data } from '@/api/responses'
import { path, post } from '@/api/request'
import { stored } from '@/api/stored'
import type { Lesson } from '@/records/course'

export interface StudiedItem {
  id: number
  status: 'known' | 'unknown'
  /** Milliseconds since 1970. */
  timestamp: number
  type: string
}

export interface LessonProgressRecord {
  user_id: number
  lesson_id: number | string
  /** Whole seconds. */
  study_time: number
  completed: 0 | 1
  task_id?: number | null
  studied_items?: StudiedItem[]
}

/**
 * The timeout of requests that send lessons, in milliseconds. Lessons are sent one after another,
 * so a request that hangs would hold up the next ones.
 */
export const timeout = 30_000

/**
 * Records the learner's progress in a lesson, and that the learner opened this lesson last. The
 * response contains the lesson.
 */
export const createLessonProgress = (progress: LessonProgressRecord) =>
  post<Data<Lesson | null>>(path`/lessons-progress`, 'Error creating lesson:', progress, {
    headers: { 'Content-Type': 'multipart/form-data' },
    timeout,
  })

/**
 * A finished lesson that waits in local storage until the server has recorded it. Lessons are sent
 * in the order in which they were finished, and only those of the signed-in learner.
 */
export interface UnsentLesson extends LessonProgressRecord {
  /** Identifies the lesson. */
  finished_at: string
  /** The lesson's course, if the device has a copy. A sign-out deletes the copy, but not this lesson. */
  course_id?: number
  /** The study time that the server had already counted for this lesson, if the device knows it. */
  counted_before?: number
  /**
   * Set if a request with this lesson was sent and no response has arrived: the server may have
   * recorded it.
   */
  may_have_arrived?: true
}

const key = 'unsent_progress'

function readUnsent(): UnsentLesson[] {
  try {
    const lessons = JSON.parse(stored.get(key) ?? '[]') as UnsentLesson[]
    // Earlier versions of the client stored lessons without `finished_at`. Their position identifies
    // them until the next change stores it.
    return lessons.map((lesson, i) => ({ ...lesson, finished_at: lesson.finished_at ?? String(i) }))
  } catch {
    return []
  }
}

/** Creates shorter and shorter lists of the first lessons, for a full storage. */
function* createShorterLists(lessons: UnsentLesson[]) {
  for (let count = lessons.length - 1; count >= 0; count -= 1)
    yield JSON.stringify(lessons.slice(0, count))
}

/** If the storage is too full for all lessons, the first ones are stored. */
const storeUnsent = (lessons: UnsentLesson[]) =>
  stored.set(key, JSON.stringify(lessons), createShorterLists(lessons))

export const getUnsentLessons = (userId?: number) =>
  readUnsent().filter((lesson) => lesson.user_id === userId)

export function addUnsentLesson(progress: LessonProgressRecord): UnsentLesson {
  const lesson = { ...progress, finished_at: new Date().toISOString() }
  storeUnsent([...readUnsent(), lesson])
  return lesson
}

const isSameLesson = (a: UnsentLesson, b: UnsentLesson) =>
  a.finished_at === b.finished_at && a.lesson_id === b.lesson_id && a.user_id === b.user_id

export const changeUnsentLesson = (lesson: UnsentLesson, fields: Partial<UnsentLesson>) =>
  storeUnsent(
    readUnsent().map((other) => (isSameLesson(other, lesson) ? { ...other, ...fields } : other)),
  )

export const removeUnsentLesson = (lesson: UnsentLesson) =>
  storeUnsent(readUnsent().filter((other) => !isSameLesson(other, lesson)))

/**
 * Returns the study time that the server still has to add for a lesson. The result is 0 if an
 * earlier request may have arrived and the server's total is unknown or has changed: losing study
 * time is better than counting it twice.
 */
export const getUncountedTime = (lesson: UnsentLesson, serverStudyTime?: number) =>
  !lesson.may_have_arrived ||
  (serverStudyTime !== undefined && serverStudyTime === lesson.counted_before)
    ? lesson.study_time
    : 0
