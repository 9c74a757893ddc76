import { toFormData } from '@/api/forms'
import { path, post } from '@/api/request'

export const ADMIN_LISTENING_API = path`/admin/listening`

export const importAdminListeningExercises = (file: File) =>
  post<{ imported_count?: number }>(
    path`${ADMIN_LISTENING_API}/exercises/import/json`,
    'Error importing listening exercises from JSON:',
    toFormData([['file', file]]),
  )
