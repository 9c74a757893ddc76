import { postOnce } from '@/admin/kit/postOnce'
import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { omitEmpty } from '@/api/query'
import { del, getList, path, post, getRecord } from '@/api/request'
import type { ListeningExercise } from './types'

export const ADMIN_LISTENING_API = path`/admin/listening`

interface ExerciseQuery {
  search?: string
  audioType?: string
  lessonId?: number | string
  levelId?: string
  /** "true" or "false". An empty text returns both active and inactive exercises. */
  isActive?: string
  page?: number
  limit?: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
}

export const fetchAdminListeningExercises = ({
  search = '',
  audioType = '',
  lessonId = '',
  levelId = '',
  isActive = '',
  page = 1,
  limit = 10,
  sortBy = 'created_at',
  sortOrder = 'desc',
}: ExerciseQuery = {}) =>
  getList<ListeningExercise>(
    path`${ADMIN_LISTENING_API}/exercises`,
    'Error fetching listening exercises:',
    {
      search,
      audioType,
      levelId,
      page,
      limit,
      sortBy,
      sortOrder,
      // The server filters by these parameters. Leave out empty ones, which would match nothing.
      ...omitEmpty({
        lesson_id: lessonId,
        audio_type: audioType,
        level_id: levelId,
        is_active: isActive,
      }),
    },
  )

export const fetchAdminListeningExercise = (id: number | string) =>
  getRecord<ListeningExercise>(
    path`${ADMIN_LISTENING_API}/exercises/${id}`,
    'Error fetching listening exercise:',
  )

export const createAdminListeningExercise = (form: FormData) =>
  post<Data<ListeningExercise>>(
    path`${ADMIN_LISTENING_API}/exercises`,
    'Error creating listening:',
    form,
  )

export const updateAdminListeningExercise = (id: number, form: FormData) =>
  post<Data<ListeningExercise>>(
    path`${ADMIN_LISTENING_API}/exercises/${id}`,
    'Error updating listening:',
    form,
  )

export const deleteAdminListeningExercise = (id: number) =>
  del(path`${ADMIN_LISTENING_API}/exercises/${id}`, 'Error deleting listening:')

export const importAdminListeningExercises = (file: File) =>
  postOnce<{ imported_count?: number | null }>(
    path`${ADMIN_LISTENING_API}/exercises/import/json`,
    'Error importing listening exercises from JSON:',
    toFormData([['file', file]]),
  )
