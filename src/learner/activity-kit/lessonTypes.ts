import {
  ClipboardCheck,
  FileCheck,
  Headphones,
  Languages,
  Layers,
  type LucideIcon,
  MessagesSquare,
  Mic,
  PenLine,
} from 'lucide-react'
import { addressOf } from '@/addresses'
import type { Lesson, LessonContent, LessonType } from '@/api/records'

interface Opens {
  /** The names under which a lesson links its content: one record, or a list of which the first counts. */
  content: [single: keyof LessonContent, list: keyof LessonContent]
  /** The activity page that plays it. */
  address: (id: number, query: ActivityQuery) => string
}

export type ActivityQuery = {
  lesson: number | string
  same_lesson?: string
}

interface LessonKind {
  /** Absent for lessons that open their topic instead. */
  opens?: Opens
  icon?: LucideIcon
  /** The ground behind the icon. */
  tint: string
  /** Key of the kind's name, for those that the course preview names. */
  label?: string
}

const indigo = 'rgba(99, 102, 241, 0.2)'
const exercise: Opens['content'] = ['listening_exercise', 'listening_exercises']

export const lessonTypes: Record<LessonType, LessonKind> = {
  task: {
    opens: {
      content: ['task', 'tasks'],
      address: (taskId, query) => addressOf('task', { taskId }, query),
    },
    icon: ClipboardCheck,
    tint: 'rgba(59, 130, 246, 0.2)',
    label: 'courses:publicCourseDetail.lessonTypes.task',
  },
  flashcard: {
    opens: {
      content: ['flashcard', 'flashcards'],
      address: (flashcardId, query) => addressOf('flashcard', { flashcardId }, query),
    },
    icon: Layers,
    tint: 'rgba(16, 185, 129, 0.2)',
    label: 'courses:publicCourseDetail.lessonTypes.flashcard',
  },
  listening: {
    opens: {
      content: exercise,
      address: (listeningId, query) => addressOf('listening', { listeningId }, query),
    },
    icon: Headphones,
    tint: 'rgba(139, 92, 246, 0.2)',
    label: 'courses:publicCourseDetail.lessonTypes.listening',
  },
  writing: {
    opens: {
      content: exercise,
      address: (writingId, query) => addressOf('writing', { writingId }, query),
    },
    icon: PenLine,
    tint: indigo,
  },
  speaking: {
    opens: {
      content: exercise,
      address: (speakingId, query) => addressOf('speaking', { speakingId }, query),
    },
    icon: Mic,
    tint: indigo,
  },
  translation: {
    opens: {
      content: exercise,
      address: (translationId, query) => addressOf('translation', { translationId }, query),
    },
    icon: Languages,
    tint: indigo,
  },
  conversation: {
    opens: {
      content: ['conversation', 'conversations'],
      address: (conversationId, query) => addressOf('conversation', { conversationId }, query),
    },
    icon: MessagesSquare,
    tint: 'rgba(249, 115, 22, 0.2)',
    label: 'courses:publicCourseDetail.lessonTypes.conversation',
  },
  exam: {
    opens: {
      content: ['exam', 'exams'],
      address: (examId, query) => addressOf('exam', { examId }, query),
    },
    icon: FileCheck,
    tint: indigo,
    label: 'courses:publicCourseDetail.lessonTypes.exam',
  },
  quick: { tint: indigo },
}

export const isLessonType = (type: string): type is LessonType => Object.hasOwn(lessonTypes, type)

/** The id of what the lesson opens; absent while its content isn't made yet. */
export function contentIdOf(lesson: Lesson): number | undefined {
  const links = lessonTypes[lesson.type].opens?.content.map((name) => lesson[name]) ?? []
  return links.flat().find((link) => link != null)?.id
}
