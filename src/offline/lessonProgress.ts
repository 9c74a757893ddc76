import type { Data } from '@/api/responses'
import { path, post } from '@/api/request'
import { stored } from '@/api/stored'
import type { Lesson } from '@/records/course'
import { toSpliced } from '@/ui/toSpliced'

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

/** Milliseconds after which a request counts as lost: on a line that hangs, others wait behind it. */
export const timeout = 30_000

/** Answers the lesson, which becomes the one that the user opened last. */
export const createLessonProgress = (progress: LessonProgressRecord) =>
  post<Data<Lesson | null>>(path`/lessons-progress`, 'Error creating lesson:', progress, {
    headers: { 'Content-Type': 'multipart/form-data' },
    timeout,
  })

/**
 * Finished lessons wait in local storage, as a list of these, until the server has taken them down. They leave in
 * their order; another learner's stay untouched.
 */
export interface UnsentLesson extends LessonProgressRecord {
  /** The seconds that the server had counted for this lesson before, where the device knows them. */
  counted_before?: number
  /** A request with it has left, and nobody knows whether it arrived. */
  may_have_arrived?: true
}

const key = 'unsent_progress'

function waiting(): UnsentLesson[] {
  try {
    return JSON.parse(stored.get(key) ?? '[]')
  } catch {
    return []
  }
}
const keep = (lessons: UnsentLesson[]) => stored.set(key, JSON.stringify(lessons))

export const unsentLessons = (userId?: number) =>
  waiting().filter((lesson) => lesson.user_id === userId)

export const addUnsent = (lesson: UnsentLesson) => keep([...waiting(), lesson])

export function replaceUnsent(lesson: UnsentLesson, ...by: UnsentLesson[]) {
  const lessons = waiting()
  const text = JSON.stringify(lesson)
  const place = lessons.findIndex((other) => JSON.stringify(other) === text)
  if (place >= 0) keep(toSpliced(lessons, place, 1, ...by))
}

/**
 * The seconds of a lesson that the server still lacks, by the sum it has counted. It adds up what it is sent, so none
 * are left where that sum isn't known: lost seconds are better than invented ones.
 */
export const uncountedTime = (lesson: UnsentLesson, counted?: number) =>
  !lesson.may_have_arrived || (counted !== undefined && counted === lesson.counted_before)
    ? lesson.study_time
    : 0

let sent = 0
export const countSent = () => {
  sent += 1
}
/** Grows with every lesson that the server takes down: an answer asked for before may lack it. */
export const sentLessons = () => sent
