import type { Data } from '@/api/responses'
import { getList, path, post, getRecord } from '@/api/request'
import { fillMissingLists } from '@/records/course'
import type { AdminCourse } from './types'

export const ADMIN_COURSES_API = path`/admin/courses`

const defaults = {
  search: '',
  page: 1,
  /** 0 returns all courses. */
  limit: 10,
  sortBy: 'createdAt',
  sortOrder: 'desc',
  author: '',
  /** Related records to include: "units", or "units.topics.lessons" for all levels. */
  load: '',
  favorites_only: false,
}

export async function fetchAdminCourses(query: Partial<typeof defaults> = {}) {
  const params = { ...defaults, ...query }
  const response = await getList<AdminCourse>(ADMIN_COURSES_API, 'Error fetching courses:', params)
  return { ...response, data: response.data.map(fillMissingLists) }
}

/** Fetches a course with its units, topics and lessons. */
export async function fetchAdminCourse(id: number | string) {
  const address = path`${ADMIN_COURSES_API}/${id}`
  const { data } = await getRecord<AdminCourse>(address, 'Error fetching course:')
  return { data: fillMissingLists(data) }
}

export const createAdminCourse = (form: FormData) =>
  post<Data<AdminCourse>>(ADMIN_COURSES_API, 'Error creating course:', form)

export function updateAdminCourse(id: number, form: FormData) {
  // Both logs are kept on purpose.
  console.log('Request payload:')
  for (const [name, value] of form) {
    console.log(name, typeof value, name === 'password' ? '(not logged)' : value)
  }
  return post<Data<AdminCourse>>(path`${ADMIN_COURSES_API}/${id}`, 'Error updating course:', form)
}
