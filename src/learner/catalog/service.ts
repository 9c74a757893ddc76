import { type Course, fillMissingLists } from '@/records/course'
import { blockingRequest, del, getRecord, path, post, ignoreNotFound } from '@/api/request'

export const verifyCoursePassword = (id: number, password: string) =>
  post(
    path`/courses/${id}/verify-password`,
    'Error verifying course password:',
    { password },
    blockingRequest,
  )

/** Protected courses need the password here, too, even if it was already verified. */
export const enrollCourse = (id: number, body: { password?: string }) =>
  post(path`/courses/${id}/enroll`, 'Error enrolling in course:', body, blockingRequest)

export const activateCourse = (id: number) =>
  post(path`/course-active/${id}`, 'Error active course for user has enroll:')

export const addFavoriteCourse = (user_id: number, course_id: number) =>
  post(path`/favorites`, 'Error adding favorite:', { user_id, course_id })

export const removeFavoriteCourse = (user_id: number, course_id: number) =>
  del(path`/favorites`, 'Error removing favorite:', { user_id, course_id }).catch(
    ignoreNotFound(undefined),
  )

/** Returns a course without any learner's progress. Visitors can load it without signing in. */
export async function fetchPublicCourseBySlug(slug: string) {
  const { data } = await getRecord<Course>(
    path`/courses-public/slug/${slug}`,
    'Error fetching course by slug:',
    { password_verified: false },
  )
  return { data: fillMissingLists(data) }
}
