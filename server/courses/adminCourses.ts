import { type Course, courseTables, courseTree } from './courses'
import { type Feature, idOf, notFound } from '../http'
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
    const { courses } = courseTables(store)
    const shown = (course: Course, load?: string) => {
      const { password, ...fields } = course
      return {
        ...fields,
        has_password: Boolean(password),
        ...(load && { units: unitsOf(store, course, load === 'units.topics.lessons') }),
      }
    }

    admin.get('/courses', (c) => {
      const { data, meta } = listPage(c, courses.all(), { search: ['name'] })
      return c.json({ data: data.map((course) => shown(course, c.req.query('load'))), meta })
    })

    admin.get('/courses/:id{[0-9]+}', (c) => {
      const course = courses.get(idOf(c))
      if (!course) throw notFound()
      return c.json({ data: shown(course, 'units.topics.lessons') })
    })
  },
}
