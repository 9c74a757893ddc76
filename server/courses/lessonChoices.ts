import { examTables, questionsOf } from '../exams/records'
import { conversations } from '../exercises/conversations'
import { flashcardSets } from '../exercises/flashcards'
import { exercises } from '../exercises/listening'
import { tasks } from '../exercises/tasks'
import type { Feature } from '../http'
import { paginateRows } from '../lists'
import type { Row, Table } from '../store'

interface Choice extends Row {
  name?: string
  title?: string
  description: string
  is_active: boolean
}

/** What a lesson can open, kind by kind. */
export const lessonChoices: Feature = {
  name: 'lesson-choices',

  routes({ learner }, store) {
    const list = <T extends Choice>(
      path: string,
      table: Table<T>,
      toResponse: (row: T) => object = (row) => row,
    ) =>
      learner.get(path, (c) => {
        const rows = table.filter(({ is_active }) => is_active)
        const { data, meta } = paginateRows(c, rows, { search: ['name', 'title', 'description'] })
        return c.json({ data: data.map(toResponse), meta })
      })
    list('/tasks', tasks(store))
    list('/flashcards', flashcardSets(store))
    list('/listening/exercises', exercises(store))
    list('/conversations', conversations(store))
    list('/exams', examTables(store).exams, (exam) => ({
      ...exam,
      questions_count: questionsOf(store, exam.id).length,
    }))
  },
}
