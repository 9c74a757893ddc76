import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'
import { sortByIds } from '../order'

type Id = number | string | null | undefined

/** Compares ids as text, because records that were saved with a form can have their parent's id as text. */
export const isSameId = (a: Id, b: Id) => String(a) === String(b)

export const removeRow = <T extends { id: number }>(list: T[], removed: { id: number }): T[] =>
  list.filter(({ id }) => !isSameId(id, removed.id))

export const changeUnits = (
  course: AdminCourse,
  change: (units: AdminUnit[]) => AdminUnit[],
): AdminCourse => ({ ...course, units: change(course.units ?? []) })

export const changeTopics = (
  course: AdminCourse,
  unitId: Id,
  change: (topics: AdminTopic[]) => AdminTopic[],
) =>
  changeUnits(course, (units) =>
    units.map((unit) =>
      isSameId(unit.id, unitId) ? { ...unit, topics: change(unit.topics ?? []) } : unit,
    ),
  )

export const changeTopic = (
  course: AdminCourse,
  topicId: Id,
  change: (topic: AdminTopic) => AdminTopic,
) =>
  changeUnits(course, (units) =>
    units.map((unit) =>
      unit.topics?.some(({ id }) => isSameId(id, topicId))
        ? {
            ...unit,
            topics: unit.topics.map((topic) =>
              isSameId(topic.id, topicId) ? change(topic) : topic,
            ),
          }
        : unit,
    ),
  )

export const changeLessons = (
  course: AdminCourse,
  topicId: Id,
  change: (lessons: AdminLesson[]) => AdminLesson[],
) => changeTopic(course, topicId, (topic) => ({ ...topic, lessons: change(topic.lessons ?? []) }))

const getTopics = ({ units }: AdminCourse) => (units ?? []).flatMap(({ topics }) => topics ?? [])

export const findTopic = (course: AdminCourse, topicId: Id) =>
  getTopics(course).find(({ id }) => isSameId(id, topicId))

/** Returns the newer course with the lessons of one topic in the order of the older course. */
export function keepLessonOrder(newer: AdminCourse, older: AdminCourse, topicId: Id) {
  const lessons = findTopic(older, topicId)?.lessons ?? []
  const ids = lessons.map(({ id }) => id)
  return changeLessons(newer, topicId, (rows) => sortByIds(rows, ids))
}

const countItems = (lists: (unknown[] | null | undefined)[]) =>
  lists.reduce((sum, list) => sum + (list?.length ?? 0), 0)

export function countCourseItems(course: AdminCourse) {
  const topics = getTopics(course)
  return {
    units: course.units?.length ?? 0,
    topics: topics.length,
    lessons: countItems(topics.map(({ lessons }) => lessons)),
    sentences: countItems(topics.map(({ sentences }) => sentences)),
  }
}
