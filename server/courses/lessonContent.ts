import { topics } from '../seed/curriculum'
import type { Row, Store } from '../store'

interface Lesson extends Row {
  topic_id: number
  type: string
}

/** The content of a topic has the topic's id; topics beyond those with content share it. */
export const contentId = (topicId: number) => ((topicId - 1) % topics.length) + 1

/** The lesson that a task or an exercise belongs to: the one of its topic, whose id the content has. */
export const lessonUsing = (store: Store, type: string, contentId: number) =>
  store
    .table<Lesson>('lessons')
    .find((lesson) => lesson.type === type && lesson.topic_id === contentId)?.id ?? null

/** The lesson that a record belongs to. Those that were there first are opened by the lessons of their topics. */
export const lessonHolding = (
  store: Store,
  type: string,
  { id, lesson_id }: { id: number; lesson_id: number | null },
) => lesson_id ?? (id <= topics.length ? lessonUsing(store, type, id) : null)
