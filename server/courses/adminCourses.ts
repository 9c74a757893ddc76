import { type Course, courseTables, courseTree } from './courses'
import type { Feature } from '../http'
import { listPage } from '../lists'
import type { Store } from '../store'

/** The units of a course, with what lies below them when the whole tree is wanted. */
const unitsOf = (store: Store, course: Course, isWhole: boolean) =>
  courseTree(store, course).map(({ unit, topics }) => ({
    ...unit,
    ...(isWhole && { topics: topics.map(({ topic, lessons }) => ({ ...topic, lessons })) }),
  }))

export const adminCourses: Feature = {
  name: 'admin-courses',

  routes({ admin }, store) {
    admin.get('/courses', (c) => {
      const load = c.req.query('load')
      const { data, meta } = listPage(c, courseTables(store).courses.all(), { search: ['name'] })
      const rows = data.map((course) => {
        const { password, ...fields } = course
        return {
          ...fields,
          has_password: Boolean(password),
          ...(load && { units: unitsOf(store, course, load === 'units.topics.lessons') }),
        }
      })
      return c.json({ data: rows, meta })
    })
  },
}
