import type { ItemKind } from '../language/reviews'
import { topics } from '../seed/curriculum'
import type { Row, Store } from '../store'

interface Lesson extends Row {
  type: string
  content_id: number | null
}

/** For each type of lesson: the response's field for the lesson's content, and the table that stores the content. */
const contentPlaces: Record<string, [field: string, table: string] | undefined> = {
  task: ['task', 'tasks'],
  flashcard: ['flashcard', 'flashcards'],
  listening: ['listening_exercise', 'listening_exercises'],
  writing: ['listening_exercise', 'listening_exercises'],
  speaking: ['listening_exercise', 'listening_exercises'],
  translation: ['listening_exercise', 'listening_exercises'],
  conversation: ['conversation', 'conversations'],
  exam: ['exam', 'exams'],
}

/**
 * Returns the response's fields for a lesson's content. Some pages read an object, others a list. A lesson without content
 * opens the record that was generated for it.
 */
export function contentFields(store: Store, { id: lessonId, type, content_id }: Lesson) {
  const [field, tableName] = contentPlaces[type] ?? []
  if (!tableName) return {}
  const table = store.table<LessonContent & { name?: string; title?: string }>(tableName)
  const record = table.get(content_id ?? 0) ?? table.find(({ lesson_id }) => lesson_id === lessonId)
  if (!record) return {}
  const { id, name, title } = record
  const link = { id, name, title }
  return { [field!]: link, [`${field}s`]: [link] }
}

export interface LessonContent {
  id: number
  /** The lesson that was chosen for the record. Null if the record only belongs to the lessons that open it. */
  lesson_id: number | null
}

/** Returns the lessons of a record: the one that was chosen for it, then those of this type that open it. */
export function findLessonsOf(store: Store, type: string, { id, lesson_id }: LessonContent) {
  const lessons = store.table<Lesson>('lessons')
  const openingLessons = lessons.filter((row) => row.type === type && row.content_id === id)
  return [...new Set([lessons.get(lesson_id ?? 0) ?? [], openingLessons].flat())]
}

/** Returns the id of the lesson that administrators see beside a record. */
export const findLessonIdOf = (store: Store, type: string, content: LessonContent) =>
  findLessonsOf(store, type, content)[0]?.id ?? null

/** Returns whether a record belongs to the lesson that a list is filtered by. */
export function matchesLesson(store: Store, type: string, content: LessonContent, lessonId = '') {
  const lesson = store.table<Lesson>('lessons').get(Number(lessonId))
  const isOpenedBy = lesson?.type === type && lesson.content_id === content.id
  return !lessonId || isOpenedBy || content.lesson_id === Number(lessonId)
}

/**
 * Returns the lesson to store with a record. Forms send back the lesson that they have loaded. If this lesson opens the
 * record anyway, it isn't stored: the record would still belong to it after the lesson got other content.
 */
export const chosenLesson = (store: Store, type: string, { id, lesson_id }: LessonContent) => ({
  lesson_id: lesson_id === findLessonIdOf(store, type, { id, lesson_id: null }) ? null : lesson_id,
})

/**
 * Returns the id of a topic's initial content. Only the first topics have content of their own. The other topics reuse
 * this content.
 */
export const initialContentIdOf = (topicId: number) => ((topicId - 1) % topics.length) + 1

type Items = { [Kind in ItemKind as `${Kind}_ids`]?: number[] }

/**
 * Returns a function that checks whether a topic teaches a word or sentence. A topic teaches the words and sentences
 * that were attached to it, or else its initial ones.
 */
export function createTopicFilter(store: Store, kind: ItemKind, topicId: number) {
  const attached = store.table<Row & Items>('topics').get(topicId)?.[`${kind}_ids`]
  return ({ id, topic_id }: { id: number; topic_id: number | null }) =>
    attached ? attached.includes(id) : topic_id === initialContentIdOf(topicId)
}
