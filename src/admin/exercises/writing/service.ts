import type { Data } from '@/api/responses'
import { del, getList, path, post, getRecord } from '@/api/request'
import type { Filters } from '../ExerciseFilters'
import type { SentSegment, WritingExercise, WritingSegment } from './types'

export const ADMIN_WRITINGS_API = path`/admin/writings`

export const fetchAdminWritings = ({
  page,
  search,
  lesson,
  audioType,
  levelId,
  isActive,
}: Filters & { page: number }) =>
  getList<WritingExercise>(ADMIN_WRITINGS_API, 'Error fetching listening exercises:', {
    search,
    audioType,
    levelId,
    page,
    limit: 10,
    sortBy: 'created_at',
    sortOrder: 'desc',
    lesson_id: lesson?.id,
    audio_type: audioType || undefined,
    level_id: levelId || undefined,
    is_active: isActive || undefined,
  })

export const fetchAdminWriting = (id: string) =>
  getRecord<WritingExercise>(
    path`${ADMIN_WRITINGS_API}/${id}`,
    'Error fetching listening exercise:',
  )

export const createAdminWriting = (form: FormData) =>
  post<Data<WritingExercise>>(ADMIN_WRITINGS_API, 'Error creating listening:', form)

export const updateAdminWriting = (id: number, form: FormData) =>
  post<Data<WritingExercise>>(path`${ADMIN_WRITINGS_API}/${id}`, 'Error updating listening:', form)

export const deleteAdminWriting = (id: number) =>
  del(path`${ADMIN_WRITINGS_API}/${id}`, 'Error deleting listening:')

const getSegmentsPath = (writingId: string) => path`${ADMIN_WRITINGS_API}/${writingId}/segments`

export const fetchAdminWritingSegments = (writingId: string) =>
  getList<WritingSegment>(getSegmentsPath(writingId), 'Error fetching subtitles:')

export const createAdminWritingSegment = (writingId: string, segment: SentSegment) =>
  post(getSegmentsPath(writingId), 'Error creating subtitle:', segment)

export const updateAdminWritingSegment = (writingId: string, id: number, segment: SentSegment) =>
  post(path`${getSegmentsPath(writingId)}/${id}`, 'Error updating subtitle:', segment)

export const deleteAdminWritingSegment = (writingId: string, id: number) =>
  del(path`${getSegmentsPath(writingId)}/${id}`, 'Error deleting subtitle:')
