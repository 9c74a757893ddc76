import type { Data } from '@/api/answers'
import { get, getList, path, post } from '@/api/request'
import type { AdminCourse } from './types'

export const ADMIN_COURSES_API = path`/admin/courses`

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
  getList<AdminCourse>(ADMIN_COURSES_API, 'Error fetching courses:', {
    ...defaults,
    ...query,
  })

/** One course with its whole tree. */
export const fetchAdminCourse = (id: number | string) =>
  get<Data<AdminCourse>>(path`${ADMIN_COURSES_API}/${id}`, 'Error fetching course:')

export const createAdminCourse = (form: FormData) =>
  post<Data<AdminCourse>>(ADMIN_COURSES_API, 'Error creating course:', form)

export function updateAdminCourse(id: number, form: FormData) {
  console.log('Request payload:')
  for (const [name, value] of form) {
    console.log(name, typeof value, name === 'password' ? '(not logged)' : value)
  }
  return post<Data<AdminCourse>>(path`${ADMIN_COURSES_API}/${id}`, 'Error updating course:', form)
}
