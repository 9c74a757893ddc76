import { addressOf } from '@/addresses'
import type { Lesson, LessonContent, LessonType, LinkedRecord } from './course'

type ActivityQuery = {
  lesson: number | string
  same_lesson?: string
}

interface Opens {
  /** The names under which a lesson links its content: one record, or a list of which the first counts. */
  content: [single: keyof LessonContent, list: keyof LessonContent]
  /** The activity page that plays it. */
  address: (id: number, query?: ActivityQuery) => string
}

const exercise: Opens['content'] = ['listening_exercise', 'listening_exercises']

/** What a lesson opens, by its type. A "quick" lesson has no content of its own: it opens its topic. */
const opens: Record<LessonType, Opens | undefined> = {
  task: {
    content: ['task', 'tasks'],
    address: (taskId, query) => addressOf('task', { taskId }, query),
  },
  flashcard: {
    content: ['flashcard', 'flashcards'],
    address: (flashcardId, query) => addressOf('flashcard', { flashcardId }, query),
  },
  listening: {
    content: exercise,
    address: (listeningId, query) => addressOf('listening', { listeningId }, query),
  },
  writing: {
    content: exercise,
    address: (writingId, query) => addressOf('writing', { writingId }, query),
  },
  speaking: {
    content: exercise,
    address: (speakingId, query) => addressOf('speaking', { speakingId }, query),
  },
  translation: {
    content: exercise,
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
  Object.hasOwn(opens, String(type))

/** Absent for lessons that open their topic, and for types that this client doesn't know. */
export const opensOf = ({ type }: Pick<Lesson, 'type'>): Opens | undefined =>
  isLessonType(type) ? opens[type] : undefined

/** The record that the lesson plays; absent while its content isn't made yet. */
export const contentOf = (lesson: Pick<Lesson, 'type'> & LessonContent): LinkedRecord | undefined =>
  opensOf(lesson)
    ?.content.flatMap((name) => lesson[name])
    .find((link) => link != null)

export const contentIdOf = (lesson: Pick<Lesson, 'type'> & LessonContent) => contentOf(lesson)?.id
