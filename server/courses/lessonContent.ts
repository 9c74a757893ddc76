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

/** Returns the response's fields for a lesson's content. Some pages read an object, others a list. */
export function contentFields(store: Store, { type, content_id }: Lesson) {
  const [field, table] = contentPlaces[type] ?? []
  const record =
    table && store.table<Row & { name?: string; title?: string }>(table).get(content_id ?? 0)
  if (!record) return {}
  const { id, name, title } = record
  const link = { id, name, title }
  return { [field!]: link, [`${field}s`]: [link] }
}

/** Returns the id of a lesson that has this content, or null. */
export const findLessonIdByContent = (store: Store, type: string, contentId: number) =>
  store
    .table<Lesson>('lessons')
    .find((lesson) => lesson.type === type && lesson.content_id === contentId)?.id ?? null

/**
 * Returns the id of the lesson that a record belongs to: the record's `lesson_id`, or else the id of a lesson whose
 * `content_id` refers to the record.
 */
export const findLessonIdOfRecord = (
  store: Store,
  type: string,
  { id, lesson_id }: { id: number; lesson_id: number | null },
) => lesson_id ?? findLessonIdByContent(store, type, id)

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
