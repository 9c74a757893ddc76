/*
 * Maps each lesson type to an icon, a background tint and, for some types, the translation key of
 * its name. Because the table is a `Record` over `LessonType`, a type added to that union fails
 * type checking until it has an entry here.
 */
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
  Zap,
} from 'lucide-react'
import type { LessonType } from '@/records/course'

interface LessonLook {
  icon: LucideIcon
  /** Background colour of the icon. */
  tint: string
  /** Translation key of the type's name, which only the public course preview shows. */
  label?: string
}

const indigo = 'rgba(99, 102, 241, 0.2)'
/**
 * Inserts the type at the end of the key, so `label('task')` gives
 * `courses:publicCourseDetail.lessonTypes.task`.
 */
const label = (type: LessonType) => `courses:publicCourseDetail.lessonTypes.${type}`

export const lessonLooks: Record<LessonType, LessonLook> = {
  task: { icon: ClipboardCheck, tint: 'rgba(59, 130, 246, 0.2)', label: label('task') },
  flashcard: { icon: Layers, tint: 'rgba(16, 185, 129, 0.2)', label: label('flashcard') },
  listening: { icon: Headphones, tint: 'rgba(139, 92, 246, 0.2)', label: label('listening') },
  writing: { icon: PenLine, tint: indigo },
  speaking: { icon: Mic, tint: indigo },
  translation: { icon: Languages, tint: indigo },
  conversation: {
    icon: MessagesSquare,
    tint: 'rgba(249, 115, 22, 0.2)',
    label: label('conversation'),
  },
  exam: { icon: FileCheck, tint: indigo, label: label('exam') },
  quick: { icon: Zap, tint: indigo },
}
