import type { PagedAnswer } from '@/api/answers'
import type { Unit } from '@/records/course'
import { get, path } from '@/api/request'
import type { StoredTranslations } from '@/admin/kit/translations'

export const ADMIN_COURSES_API = path`/admin/courses`

export interface AdminCourse {
  id: number
  name: string
  description?: string | null
  order?: number
  thumbnail?: string | null
  is_active?: boolean
  is_private?: boolean
  has_password?: boolean
  translations?: StoredTranslations
  enrollment?: { students_count: number }
  /** Only when asked for. */
  units?: Unit[]
}

const defaults = {
  search: '',
  page: 1,
  /** 0 asks for every course. */
  limit: 10,
  sortBy: 'createdAt',
  sortOrder: 'desc',
  author: '',
  /** What to embed: "units", or "units.topics.lessons" for the whole tree. */
  load: '',
  favorites_only: false,
}

export const fetchAdminCourses = (query: Partial<typeof defaults> = {}) =>
  get<PagedAnswer<AdminCourse>>(ADMIN_COURSES_API, 'Error fetching courses:', {
    ...defaults,
    ...query,
  })
