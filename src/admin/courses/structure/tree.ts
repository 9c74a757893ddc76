import type { AdminCourse, AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'

type Id = number | string | null | undefined

/** Compares ids as text, because records that were saved with a form can have their parent's id as text. */
const isSameId = (a: Id, b: Id) => String(a) === String(b)

/** Returns the list with the saved record merged into the existing one, or added at the end. */
export const addOrUpdateRow = <T extends { id: number }>(list: T[], saved: T): T[] =>
  list.some(({ id }) => isSameId(id, saved.id))
    ? list.map((row) => (isSameId(row.id, saved.id) ? { ...row, ...saved } : row))
    : [...list, saved]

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

/** Returns the list with one row moved up (-1) or down (1). */
export function moveRow<T>(list: T[], index: number, offset: -1 | 1): T[] {
  const rows = [...list]
  const [row] = rows.splice(index, 1)
  rows.splice(index + offset, 0, row!)
  return rows
}

const getTopics = ({ units }: AdminCourse) => (units ?? []).flatMap(({ topics }) => topics ?? [])

/** Returns the newer course with the lessons of one topic in the order of the older course. */
export function keepLessonOrder(newer: AdminCourse, older: AdminCourse, topicId: Id) {
  const lessons = getTopics(older).find(({ id }) => isSameId(id, topicId))?.lessons ?? []
  const oldIndexes = new Map(lessons.map(({ id }, place) => [id, place]))
  const getIndex = ({ id }: AdminLesson) => oldIndexes.get(id) ?? oldIndexes.size
  return changeLessons(newer, topicId, (rows) =>
    [...rows].sort((a, b) => getIndex(a) - getIndex(b)),
  )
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
