import { topics } from '../seed/curriculum'
import type { Row, Store } from '../store'

interface Lesson extends Row {
  type: string
  content_id: number | null
}

/** What the lessons of each type link: the field that carries the record, and its table. */
const linked: Record<string, [field: string, table: string] | undefined> = {
  task: ['task', 'tasks'],
  flashcard: ['flashcard', 'flashcards'],
  listening: ['listening_exercise', 'listening_exercises'],
  writing: ['listening_exercise', 'listening_exercises'],
  speaking: ['listening_exercise', 'listening_exercises'],
  translation: ['listening_exercise', 'listening_exercises'],
  conversation: ['conversation', 'conversations'],
  exam: ['exam', 'exams'],
}

/** The record that a lesson links, as answers carry it: alone and as a list. */
export function linkOf(store: Store, { type, content_id }: Lesson) {
  const [field, table] = linked[type] ?? []
  const record =
    table && store.table<Row & { name?: string; title?: string }>(table).get(content_id ?? 0)
  if (!record) return {}
  const { id, name, title } = record
  const link = { id, name, title }
  return { [field!]: link, [`${field}s`]: [link] }
}

/** The lesson that opens this record. */
export const lessonUsing = (store: Store, type: string, contentId: number) =>
  store
    .table<Lesson>('lessons')
    .find((lesson) => lesson.type === type && lesson.content_id === contentId)?.id ?? null

/** The lesson that a record belongs to: the one it names, else one that opens it. */
export const lessonHolding = (
  store: Store,
  type: string,
  { id, lesson_id }: { id: number; lesson_id: number | null },
) => lesson_id ?? lessonUsing(store, type, id)

/** The first content of a topic has the topic's id; topics beyond those with content share it. */
export const contentId = (topicId: number) => ((topicId - 1) % topics.length) + 1

type ItemKind = 'sentence' | 'vocabulary'
type Items = { [Kind in ItemKind as `${Kind}_ids`]?: number[] }

/** Tells which words or sentences a topic teaches: those attached to it. Until somebody chose, the curriculum's. */
export function taughtIn(store: Store, kind: ItemKind, topicId: number) {
  const attached = store.table<Row & Items>('topics').get(topicId)?.[`${kind}_ids`]
  return ({ id, topic_id }: { id: number; topic_id: number | null }) =>
    attached ? attached.includes(id) : topic_id === contentId(topicId)
}
