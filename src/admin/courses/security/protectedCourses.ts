import { ADMIN_COURSES_API } from '@/admin/records/course/service'
import type { AdminCourse } from '@/admin/records/course/types'
import { getList, path } from '@/api/request'
import { useLoaded } from '@/ui/useLoaded'

/** Loads the courses that are private, have a password, or both. */
export const fetchProtectedCourses = (limit = 10) =>
  getList<AdminCourse>(path`${ADMIN_COURSES_API}/protected`, 'Error fetching protected courses:', {
    limit,
  })

const maxCourses = 50

export function useProtectedCourses() {
  const { data, loading, failure, reload } = useLoaded(null, () =>
    fetchProtectedCourses(maxCourses),
  )
  const courses = data?.data ?? []
  return {
    courses,
    hasLoaded: data !== undefined,
    loading,
    failure,
    reload,
    passwordCount: courses.filter(({ has_password }) => has_password).length,
    privateCount: courses.filter(({ is_private }) => is_private).length,
    enrollmentCount: courses.reduce(
      (sum, { enrollments_count }) => sum + (enrollments_count ?? 0),
      0,
    ),
  }
}

export const loadErrorText = 'Không thể tải danh sách khóa học được bảo vệ'
