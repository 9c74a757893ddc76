/*
 * Connects users and courses through the enrollment rows, which hold only the two ids and a time.
 * Every endpoint first finds the course from the path, then reads or changes its rows. Adding a
 * learner uses the same password check and the same `enroll` function as the learners' own
 * endpoint, so both have the same effects on the open course and on experience points.
 */
import { users } from '../accounts/accounts'
import { vietnameseDay } from '../days'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  idFromPath,
  notFound,
  rowFromPath,
} from '../http'
import { paginateRows } from '../lists'
import { checkCoursePassword, courseTables, enroll, enrollments } from './courses'

/** The endpoints for administrators to list, add and remove the learners of a course. */
export const courseLearners: Feature = {
  name: 'course-learners',

  routes({ admin }, store) {
    const findCourseWithEnrollments = (c: Context) => {
      const course = rowFromPath(c, courseTables(store).courses)
      return { course, rows: enrollments(store).filter((row) => row.course_id === course.id) }
    }

    admin.get('/courses/:id{[0-9]+}/students', (c) => {
      // Returning an empty list from `flatMap` leaves out an enrollment whose user no longer
      // exists. The time of enrollment is sent both directly and under `pivot`.
      const students = findCourseWithEnrollments(c).rows.flatMap(({ user_id, created_at }) => {
        const user = users(store).get(user_id)
        if (!user) return []
        const { id, name, email } = user
        return [{ id, name, email, created_at, pivot: { created_at } }]
      })
      return c.json(paginateRows(c, students, { search: ['name', 'email'] }))
    })

    admin.get('/courses/:id{[0-9]+}/enrollment-stats', (c) => {
      const { rows } = findCourseWithEnrollments(c)
      // Enrollments without a time can't be placed on a day, so they are missing from the trend
      // but still count in the totals.
      const days = rows.flatMap(({ created_at }) => (created_at ? [vietnameseDay(created_at)] : []))
      // Days without enrollments don't appear. Two enrollments on one day and one on the next give
      // two entries with the counts 2 and 1.
      const enrollment_trend = [...new Set(days)]
        .toSorted()
        .map((date) => ({ date, count: days.filter((day) => day === date).length }))
      // ISO times in UTC have the same format, so comparing them as text compares the times. A
      // missing time becomes an empty text, which sorts before every time and so isn't recent.
      const weekAgo = new Date(Date.now() - 7 * 86_400_000).toISOString()
      return c.json({
        total_students: rows.length,
        total_enrollments: rows.length,
        recent_enrollments: rows.filter(({ created_at = '' }) => created_at > weekAgo).length,
        enrollment_trend,
      })
    })

    admin.post('/courses/:id{[0-9]+}/enroll', async (c) => {
      const { course, rows } = findCourseWithEnrollments(c)
      const { user_id, password } = await readBody(c)
      const user = users(store).get(Number(user_id))
      if (!user) throw notFound('Không tìm thấy người dùng')
      // Administrators must send the password of a protected course too. The check comes before
      // the one for an existing enrollment, so a wrong password gives 403 even if the learner is
      // already enrolled.
      checkCoursePassword(course, password)
      // `enroll` inserts a row without looking for an existing one, so this check keeps a learner
      // from being counted twice.
      if (rows.some((row) => row.user_id === user.id)) {
        throw new Refusal(409, 'Học viên đã đăng ký khóa học này')
      }
      enroll(store, user, course)
      return c.json({ message: 'Đã thêm học viên' }, 201)
    })

    admin.delete('/courses/:id{[0-9]+}/unenroll/:user{[0-9]+}', (c) => {
      const { course } = findCourseWithEnrollments(c)
      const userId = idFromPath(c, 'user')
      // Removing a learner who isn't enrolled changes nothing and gives the same answer. The
      // learner's progress isn't touched here.
      enrollments(store).removeWhere((row) => row.course_id === course.id && row.user_id === userId)
      return c.json({ message: 'Đã hủy đăng ký' })
    })
  },
}
