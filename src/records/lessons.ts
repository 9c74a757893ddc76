import { addressOf } from '@/addresses'
import type { Lesson, LessonContent, LessonType, LinkedRecord } from './course'

type ActivityQuery = {
  lesson: number | string
  same_lesson?: string
}

interface LessonTarget {
  /** The lesson's fields that can contain its content: one for a single record, one for a list. */
  content: [single: keyof LessonContent, list: keyof LessonContent]
  /** Returns the address of the page that plays the lesson. */
  address: (id: number, query?: ActivityQuery) => string
}

const exerciseFields: LessonTarget['content'] = ['listening_exercise', 'listening_exercises']

/**
 * The content and the page for each type of lesson. A "quick" lesson has no content of its own: it
 * opens its topic.
 */
const lessonTargets: Record<LessonType, LessonTarget | undefined> = {
  task: {
    content: ['task', 'tasks'],
    address: (taskId, query) => addressOf('task', { taskId }, query),
  },
  flashcard: {
    content: ['flashcard', 'flashcards'],
    address: (flashcardId, query) => addressOf('flashcard', { flashcardId }, query),
  },
  listening: {
    content: exerciseFields,
    address: (listeningId, query) => addressOf('listening', { listeningId }, query),
  },
  writing: {
    content: exerciseFields,
    address: (writingId, query) => addressOf('writing', { writingId }, query),
  },
  speaking: {
    content: exerciseFields,
    address: (speakingId, query) => addressOf('speaking', { speakingId }, query),
  },
  translation: {
    content: exerciseFields,
    address: (translationId, query) => addressOf('translation', { translationId }, query),
  },
  conversation: {
    content: ['conversation', 'conversations'],
    address: (conversationId, query) => addressOf('conversation', { conversationId }, query),
  },
  exam: {
    content: ['exam', 'exams'],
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
export const getLessonContent = (
  lesson: Pick<Lesson, 'type'> & LessonContent,
): LinkedRecord | undefined =>
  getLessonTarget(lesson)
    ?.content.flatMap((name) => lesson[name])
    .find((link) => link != null)

export const getLessonContentId = (lesson: Pick<Lesson, 'type'> & LessonContent) =>
  getLessonContent(lesson)?.id
