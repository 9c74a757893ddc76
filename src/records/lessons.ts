import { addressOf } from '@/addresses'
import type { Lesson, LessonContent, LessonContentName, LessonType, LinkedRecord } from './course'

type ActivityQuery = {
  lesson: number | string
  same_lesson?: string
}

interface LessonTarget {
  content: LessonContentName
  /** Returns the address of the page that plays the lesson. */
  address: (id: number, query?: ActivityQuery) => string
}

/**
 * The content and the page for each type of lesson. A "quick" lesson has no content of its own: it
 * opens its topic.
 */
const lessonTargets: Record<LessonType, LessonTarget | undefined> = {
  task: {
    content: 'task',
    address: (taskId, query) => addressOf('task', { taskId }, query),
  },
  flashcard: {
    content: 'flashcard',
    address: (flashcardId, query) => addressOf('flashcard', { flashcardId }, query),
  },
  listening: {
    content: 'listening_exercise',
    address: (listeningId, query) => addressOf('listening', { listeningId }, query),
  },
  writing: {
    content: 'listening_exercise',
    address: (writingId, query) => addressOf('writing', { writingId }, query),
  },
  speaking: {
    content: 'listening_exercise',
    address: (speakingId, query) => addressOf('speaking', { speakingId }, query),
  },
  translation: {
    content: 'listening_exercise',
    address: (translationId, query) => addressOf('translation', { translationId }, query),
  },
  conversation: {
    content: 'conversation',
    address: (conversationId, query) => addressOf('conversation', { conversationId }, query),
  },
  exam: {
    content: 'exam',
    address: (examId, query) => addressOf('exam', { examId }, query),
  },
  quick: undefined,
}

export const isLessonType = (type: unknown): type is LessonType =>
  Object.hasOwn(lessonTargets, String(type))

/** Returns undefined for "quick" lessons, and for types that the client doesn't know. */
export const getLessonTarget = ({ type }: Pick<Lesson, 'type'>): LessonTarget | undefined =>
  isLessonType(type) ? lessonTargets[type] : undefined

/** Returns the record that a lesson plays, or undefined if the lesson has no content yet. */
export function getLessonContent(
  lesson: Pick<Lesson, 'type'> & LessonContent,
): LinkedRecord | undefined {
  const name = getLessonTarget(lesson)?.content
  return name && [lesson[name], ...(lesson[`${name}s`] ?? [])].find((link) => link != null)
}

export const getLessonContentId = (lesson: Pick<Lesson, 'type'> & LessonContent) =>
  getLessonContent(lesson)?.id
