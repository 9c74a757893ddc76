import type { Row, Store } from '../store'

interface Lesson extends Row {
  topic_id: number
  type: string
}

/** The lesson that a task or an exercise belongs to: the one of its topic, whose id the content has. */
export const lessonUsing = (store: Store, type: string, contentId: number) =>
  store
    .table<Lesson>('lessons')
    .find((lesson) => lesson.type === type && lesson.topic_id === contentId)?.id ?? null
