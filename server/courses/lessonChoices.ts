/*
 * Lets learners page and search through the records that a lesson can use as content. One helper
 * registers a GET endpoint for each table, and the kinds differ only in their path, table and
 * optional response mapping.
 */
import { examTables, questionsOf } from '../exams/records'
import { conversations } from '../exercises/conversations'
import { flashcardSets } from '../exercises/flashcards'
import { exercises } from '../exercises/listening'
import { tasks } from '../exercises/tasks'
import type { Feature } from '../http'
import { paginateRows } from '../lists'
import type { Row, Table } from '../store'

interface LessonContent extends Row {
  name?: string
  title?: string
  description: string
  is_active: boolean
}

/** Endpoints that list the possible contents of a lesson, one for each kind. */
export const lessonChoices: Feature = {
  name: 'lesson-choices',

  routes({ learner }, store) {
    const addListEndpoint = <T extends LessonContent>(
      path: string,
      table: Table<T>,
      toResponse: (row: T) => object = (row) => row,
    ) =>
      learner.get(path, (c) => {
        // Inactive rows are removed before pagination, so they take up no places on a page.
        // `toResponse` runs after it, so an exam's questions are counted only for the exams on the
        // requested page.
        const rows = table.filter(({ is_active }) => is_active)
        const { data, meta } = paginateRows(c, rows, { search: ['name', 'title', 'description'] })
        return c.json({ data: data.map(toResponse), meta })
      })
    addListEndpoint('/tasks', tasks(store))
    addListEndpoint('/flashcards', flashcardSets(store))
    addListEndpoint('/listening/exercises', exercises(store))
    addListEndpoint('/conversations', conversations(store))
    addListEndpoint('/exams', examTables(store).exams, (exam) => ({
      ...exam,
      questions_count: questionsOf(store, exam.id).length,
    }))
  },
}
