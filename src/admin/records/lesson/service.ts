/*
 * Requests a page of lessons for administrators, the newest first unless the caller sorts
 * differently. A `topic_id` of null, 0 or an empty text becomes `undefined`.
 */
import { getList, path } from '@/api/request'
import type { Lesson } from '@/records/course'

export const ADMIN_LESSONS_API = path`/admin/lessons`

const defaults = {
  search: '',
  page: 1,
  limit: 10,
  sortBy: 'created_at',
  sortOrder: 'desc',
}

export const fetchAdminLessons = ({
  topic_id,
  ...query
}: Partial<typeof defaults> & { topic_id?: number | string | null } = {}) =>
  getList<Lesson>(ADMIN_LESSONS_API, 'Error fetching lessons:', {
    ...defaults,
    ...query,
    topic_id: topic_id || undefined,
  })
