import { ADMIN_LESSONS_API } from '@/admin/records/lesson/service'
import type { AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'
import { ADMIN_TOPICS_API } from '@/admin/records/topic/service'
import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, path, post } from '@/api/request'

/** What a course is made of. */
export interface Branches {
  unit: AdminUnit
  topic: AdminTopic
  lesson: AdminLesson
}
export type BranchKind = keyof Branches

const apis = { unit: path`/admin/units`, topic: ADMIN_TOPICS_API, lesson: ADMIN_LESSONS_API }

export const createBranch = <Kind extends BranchKind>(kind: Kind, form: FormData) =>
  post<Data<Branches[Kind]>>(apis[kind], `Error creating ${kind}:`, form)

export const updateBranch = <Kind extends BranchKind>(kind: Kind, id: number, form: FormData) =>
  post<Data<Branches[Kind]>>(path`${apis[kind]}/${id}`, `Error updating ${kind}:`, form)

export const deleteBranch = (kind: BranchKind, id: number) =>
  del(path`${apis[kind]}/${id}`, `Error deleting ${kind}:`)

export const toggleAdminLessonActive = (id: number, is_active: boolean) =>
  post(path`${ADMIN_LESSONS_API}/${id}/active`, 'Error toggling lesson active status:', {
    is_active,
  })

export const reorderAdminLessons = (topicId: number, lessons: { id: number; order: number }[]) =>
  post(path`${ADMIN_LESSONS_API}/${topicId}/reorder`, 'Error reordering lessons:', { lessons })

/** How many lessons of each kind to make. */
export type LessonSetRequest = Record<string, 1>

export const generateTopicLessonSet = (topicId: number, request: LessonSetRequest) =>
  post(path`${ADMIN_TOPICS_API}/${topicId}/generate-lesson`, 'Error generating lessons:', request)

export const importTopicLessonSet = (topicId: number, file: File) =>
  post<{ lessons?: unknown[] }>(
    path`${ADMIN_TOPICS_API}/${topicId}/lessons/import-effortless-json`,
    'Error importing Effortless Zaravav lessons:',
    toFormData([['json_file', file]]),
  )

/** The two kinds of items that a topic teaches. */
export type ItemKind = 'sentence' | 'vocabulary'

const itemsOf = (kind: ItemKind, topicId: number) =>
  kind === 'sentence'
    ? path`${ADMIN_TOPICS_API}/${topicId}/sentences`
    : path`${ADMIN_TOPICS_API}/${topicId}/vocabularies`
const plural = { sentence: 'sentences', vocabulary: 'vocabularies' }

export const attachToTopic = (kind: ItemKind, topicId: number, ids: number[]) =>
  post(itemsOf(kind, topicId), `Error attaching ${plural[kind]} to topic:`, {
    [`${kind}_ids`]: ids,
  })

export const detachFromTopic = (kind: ItemKind, topicId: number, id: number) =>
  del(path`${itemsOf(kind, topicId)}/${id}`, `Error detaching ${kind} from topic:`)
