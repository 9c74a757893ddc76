import { lessonHolding } from '../courses/lessonContent'
import { courseTables } from '../courses/courses'
import type { Feature } from '../http'
import { resource } from '../resource'
import { tasks } from './tasks'

/** What administrators do to the drills and their steps. */
export const adminTasks: Feature = {
  name: 'admin-tasks',

  routes({ admin }, store) {
    resource(admin, '/tasks', tasks(store), {
      search: ['name', 'description'],
      where: (task, { lesson_id }) =>
        !lesson_id || lessonHolding(store, 'task', task) === Number(lesson_id),
      required: ['name'],
      numbers: ['lesson_id', 'order'],
      switches: ['is_active'],
      json: ['translations'],
      defaults: () => ({ description: '', is_active: true, thumbnail: null, translations: {} }),
      show(task) {
        const lesson_id = lessonHolding(store, 'task', task)
        return { ...task, lesson_id, lessons: courseTables(store).lessons.get(lesson_id ?? 0) }
      },
    })
  },
}
