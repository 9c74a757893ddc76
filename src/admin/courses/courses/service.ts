import { postOnce } from '@/admin/kit/postOnce'
import { toFormData } from '@/api/forms'
import { del, get, getList, path, post } from '@/api/request'
import { ADMIN_COURSES_API } from '@/admin/records/course/service'

export const deleteAdminCourse = (id: number) =>
  del(path`${ADMIN_COURSES_API}/${id}`, 'Error deleting course:')

export const importAdminCourses = (file: File) =>
  postOnce<{ count?: number | null; data?: unknown[] }>(
    path`${ADMIN_COURSES_API}/import/json`,
    'Error importing courses from JSON:',
    toFormData([['file', file]]),
  )

export interface CourseStudent {
  id: number
  name?: string | null
  email: string
  created_at?: string | null
  /** The enrollment record. */
  pivot?: { created_at?: string | null } | null
}

export interface CourseEnrollmentStats {
  total_students?: number | null
  total_enrollments?: number | null
  /** Number of enrollments in the last seven days. */
  recent_enrollments?: number | null
  enrollment_trend?: { date: string; count: number }[] | null
}

export const fetchAdminCourseStudents = (
  courseId: number,
  { search, page }: { search: string; page: number },
) =>
  getList<CourseStudent>(
    path`${ADMIN_COURSES_API}/${courseId}/students`,
    'Error fetching enrolled students:',
    { search, page, limit: 10, sortBy: 'createdAt', sortOrder: 'desc' },
  )

export const fetchAdminCourseEnrollmentStats = (courseId: number) =>
  get<CourseEnrollmentStats>(
    path`${ADMIN_COURSES_API}/${courseId}/enrollment-stats`,
    'Error fetching enrollment stats:',
  )

export const enrollAdminCourseStudent = (
  courseId: number,
  student: { user_id: number; password?: string },
) => post(path`${ADMIN_COURSES_API}/${courseId}/enroll`, 'Error enrolling in course:', student)

export const unenrollAdminCourseStudent = (courseId: number, userId: number) =>
  del(path`${ADMIN_COURSES_API}/${courseId}/unenroll/${userId}`, 'Error unenrolling from course:')
