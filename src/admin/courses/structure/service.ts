import { postOnce } from '@/admin/kit/postOnce'
import { ADMIN_LESSONS_API } from '@/admin/records/lesson/service'
import type { AdminLesson, AdminTopic, AdminUnit } from '@/admin/records/course/types'
import { ADMIN_TOPICS_API } from '@/admin/records/topic/service'
import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, path, post } from '@/api/request'
import { ApiFailure } from '@/api/client'

/** The three levels of a course: units contain topics, topics contain lessons. */
export interface CoursePartRecords {
  unit: AdminUnit
  topic: AdminTopic
  lesson: AdminLesson
}
export type CoursePartKind = keyof CoursePartRecords

const coursePartApis = {
  unit: path`/admin/units`,
  topic: ADMIN_TOPICS_API,
  lesson: ADMIN_LESSONS_API,
}

export const createCoursePart = <Kind extends CoursePartKind>(kind: Kind, form: FormData) =>
  post<Data<CoursePartRecords[Kind]>>(coursePartApis[kind], `Error creating ${kind}:`, form)

export const updateCoursePart = <Kind extends CoursePartKind>(
  kind: Kind,
  id: number,
  form: FormData,
) =>
  post<Data<CoursePartRecords[Kind]>>(
    path`${coursePartApis[kind]}/${id}`,
    `Error updating ${kind}:`,
    form,
  )

export const deleteCoursePart = (kind: CoursePartKind, id: number) =>
  del(path`${coursePartApis[kind]}/${id}`, `Error deleting ${kind}:`)

export const toggleAdminLessonActive = (id: number, is_active: boolean) =>
  post(path`${ADMIN_LESSONS_API}/${id}/active`, 'Error toggling lesson active status:', {
    is_active,
  })

export const reorderAdminLessons = (topicId: number, lessons: { id: number; order: number }[]) =>
  post(path`${ADMIN_LESSONS_API}/${topicId}/reorder`, 'Error reordering lessons:', { lessons })

/** The kinds of lesson to generate. The API expects the number 1 for each kind. */
export type LessonSetRequest = Record<string, 1>

export const generateTopicLessonSet = (topicId: number, request: LessonSetRequest) =>
  postOnce(
    path`${ADMIN_TOPICS_API}/${topicId}/generate-lesson`,
    'Error generating lessons:',
    request,
  )

/** Fails if a response lacks its result. The server may have created the lessons, as after a server error. */
export function expectResult<Result>(result: Result | null | undefined): Result {
  if (result) return result
  throw new ApiFailure('The response contains no result', { status: 502, data: null })
}

export async function importTopicLessonSet(topicId: number, file: File) {
  const { lessons } = await postOnce<{ lessons?: unknown[] | null }>(
    path`${ADMIN_TOPICS_API}/${topicId}/lessons/import-effortless-json`,
    'Error importing Effortless Zaravav lessons:',
    toFormData([['json_file', file]]),
  )
  return expectResult(lessons)
}

export type ItemKind = 'sentence' | 'vocabulary'

const getTopicItemsPath = (kind: ItemKind, topicId: number) =>
  kind === 'sentence'
    ? path`${ADMIN_TOPICS_API}/${topicId}/sentences`
    : path`${ADMIN_TOPICS_API}/${topicId}/vocabularies`
const pluralNames = { sentence: 'sentences', vocabulary: 'vocabularies' }

export const attachToTopic = (kind: ItemKind, topicId: number, ids: number[]) =>
  post(getTopicItemsPath(kind, topicId), `Error attaching ${pluralNames[kind]} to topic:`, {
    [`${kind}_ids`]: ids,
  })

export const detachFromTopic = (kind: ItemKind, topicId: number, id: number) =>
  del(path`${getTopicItemsPath(kind, topicId)}/${id}`, `Error detaching ${kind} from topic:`)
