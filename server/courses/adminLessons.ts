/*
 * Lists the lessons of all courses for administrators, hidden ones included, with a search by name
 * and a filter by topic.
 */
import type { Feature } from '../http'
import { listPage } from '../lists'
import { courseTables } from './courses'

export const adminLessons: Feature = {
  name: 'admin-lessons',

  routes({ admin }, store) {
    const { lessons } = courseTables(store)
    admin.get('/lessons', (c) =>
      c.json(listPage(c, lessons.all(), { search: ['name'], filters: ['topic_id'] })),
    )
  },
}
