import type { Data } from '@/api/responses'
import { getList, path, post, getRecord } from '@/api/request'
import { withLists } from '@/records/course'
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

export async function fetchAdminCourses(query: Partial<typeof defaults> = {}) {
  const params = { ...defaults, ...query }
  const answer = await getList<AdminCourse>(ADMIN_COURSES_API, 'Error fetching courses:', params)
  return { ...answer, data: answer.data.map(withLists) }
}

/** One course with its whole tree. */
export async function fetchAdminCourse(id: number | string) {
  const address = path`${ADMIN_COURSES_API}/${id}`
  const { data } = await getRecord<AdminCourse>(address, 'Error fetching course:')
  return { data: withLists(data) }
}

export const createAdminCourse = (form: FormData) =>
  post<Data<AdminCourse>>(ADMIN_COURSES_API, 'Error creating course:', form)

export function updateAdminCourse(id: number, form: FormData) {
  console.log('Request payload:')
  for (const [name, value] of form) {
    console.log(name, typeof value, name === 'password' ? '(not logged)' : value)
  }
  return post<Data<AdminCourse>>(path`${ADMIN_COURSES_API}/${id}`, 'Error updating course:', form)
}
