import { adminAddressOf } from '@/admin/addresses'
import type { AdminLesson } from '@/admin/records/course/types'
import { contentIdOf, contentOf, opensOf } from '@/records/lessons'
import type { LessonContent } from '@/records/course'
import { lessonKinds } from './lessonKinds'
import type { ContentName } from './contents'

const adminPages: Record<ContentName, (id: number) => string> = {
  task: (taskId) => adminAddressOf('task', { taskId }),
  flashcard: (id) => adminAddressOf('flashcardSet', { id }),
  listening: (id) => adminAddressOf('listeningExercise', { id }),
  conversation: (conversationId) => adminAddressOf('conversation', { conversationId }),
  exam: (examId) => adminAddressOf('examQuestions', { examId }),
}

/** Where a lesson's content is edited, and where learners meet it. */
export function linksOf(lesson: AdminLesson) {
  const content = contentOf(lesson)
  const opens = opensOf(lesson)
  if (!content || !opens) return undefined
  const [kind] = lessonKinds[lesson.type].content!
  return {
    name: content.name ?? content.title ?? `#${content.id}`,
    editAt: adminPages[kind](content.id),
    tryAt: opens.address(content.id),
  }
}

/** The link that a lesson was saved with, if the answer doesn't have it. The tree then loads the linked record's name. */
export function missingContent(
  lesson: AdminLesson,
  contentId: string | null,
): LessonContent | undefined {
  const opens = opensOf(lesson)
  if (!opens || String(contentIdOf(lesson) ?? '') === (contentId ?? '')) return undefined
  const [single, list] = opens.content
  return { [single]: contentId ? { id: Number(contentId) } : null, [list]: null }
}
