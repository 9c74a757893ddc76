/*
 * Gives administrators routes for generating speaking tasks, editing tasks and their steps, and
 * changing the steps of one task in bulk. The handlers share the table accessors and small helpers
 * set up at the start of `routes`. Requests for the step tools go through `findSteps`, which both
 * checks that the task exists and limits the work to that task's own steps. A step refers to its
 * sentence by id, so the import first turns sentence text into a row and then stores the step.
 */
import { chosenLesson, findLessonIdOf, matchesLesson } from '../courses/lessonContent'
import { courseTables } from '../courses/courses'
import { type Feature, readBody, idFromPath, notFound, readRequiredTexts } from '../http'
import { optionalBoolean, optionalText } from '../importedEntries'
import { markAsGenerated } from '../language/generated'
import { findOrAddSentence, sentences } from '../language/sentences'
import { sortByOrder, isTrue, normalizeText } from '../lists'
import { lastOrder } from '../order'
import { addResource } from '../resource'
import { readJsonArray } from '../spreadsheets'
import { type Task, type TaskStep, addDrillSteps, taskSteps, tasks } from './tasks'

/** Endpoints for administrators to edit, import and generate speaking tasks and their steps. */
export const adminTasks: Feature = {
  name: 'admin-tasks',

  routes({ admin }, store) {
    const table = tasks(store)
    const steps = taskSteps(store)
    // Starting values for generated tasks and for tasks created through the `/tasks` resource, so
    // both begin active and without a thumbnail.
    const newTask = { description: '', is_active: true, thumbnail: null, translations: {} }
    // The lesson is worked out by `findLessonIdOf` instead of being read from the task's column.
    // If there is none, the lookup uses id 0.
    const findLesson = (task: Task) =>
      courseTables(store).lessons.get(findLessonIdOf(store, 'task', task) ?? 0)
    // An unknown task throws instead of giving an empty list, so callers can tell it apart from a
    // task that has no steps yet.
    const findSteps = (taskId: number) => {
      if (!table.get(taskId)) throw notFound()
      return sortByOrder(steps.filter((step) => step.task_id === taskId))
    }
    // Goes through `findSteps`, so it also throws for an unknown task. If the last order is 3, the
    // next step gets 4.
    const nextOrder = (taskId: number) => lastOrder(findSteps(taskId)) + 1

    // Works in two ways: with a `task_id` it adds steps to that task, otherwise it creates new
    // tasks. The lesson is checked before either, so `lesson_id` must be valid even when an
    // existing task is extended. Both provider names lead to this same code.
    admin.post('/:provider{chatgpt|gemini}/generate-tasks', async (c) => {
      const body = await readBody(c)
      const { level } = readRequiredTexts(body, 'level')
      const lesson_id = Number(body.lesson_id)
      if (!courseTables(store).lessons.get(lesson_id)) throw notFound('Không tìm thấy bài học')
      const chosenIds = body.sentence_id as number[] | undefined
      // A missing or empty selection falls back to the first four stored sentences of the
      // requested level.
      const ids = chosenIds?.length
        ? chosenIds
        : sentences(store)
            .filter((sentence) => sentence.level === level)
            .slice(0, 4)
            .map(({ id }) => id)
      if (body.task_id) {
        const task = table.get(Number(body.task_id))
        if (!task) throw notFound()
        addDrillSteps(store, task.id, ids)
        return c.json({ data: [task] })
      }
      // A missing, zero or non-numeric count becomes 1, and larger counts stop at 40: a request
      // for 100 creates 40 tasks. Every new task gets its steps from the same `ids`.
      const newTasks = Array.from(
        { length: Math.min(Number(body.task_count) || 1, 40) },
        (_, i) => {
          // For the topic "Food", the first name is built from "Food 1" and the second from "Food
          // 2". An empty topic is replaced by the level.
          const name = markAsGenerated(`${String(body.topic || level)} ${i + 1}`)
          const created_at = new Date().toISOString()
          const task = table.insert({ ...newTask, name, lesson_id, order: i + 1, created_at })
          addDrillSteps(store, task.id, ids)
          return task
        },
      )
      return c.json({ data: newTasks }, 201)
    })

    addResource(admin, '/tasks', table, {
      search: ['name', 'description'],
      // Uses the same lesson logic as `toResponse`, so filtering agrees with the `lesson_id` that
      // the response shows, even where the stored column differs.
      where: (task, { lesson_id }) => matchesLesson(store, 'task', task, lesson_id),
      required: ['name'],
      numbers: ['lesson_id', 'order'],
      switches: ['is_active'],
      json: ['translations'],
      defaults: () => newTask,
      deriveFields: (task) => chosenLesson(store, 'task', task),
      // The derived `lesson_id` must come after the spread, or the stored column would replace it.
      toResponse: (task) => ({
        ...task,
        lesson_id: findLessonIdOf(store, 'task', task),
        lessons: findLesson(task),
      }),
    })

    // Ids match digits only, so a word such as "tool" in the step position cannot be taken for a
    // step id.
    const stepsPath = '/tasks/:id{[0-9]+}/progresses'

    admin.post(`${stepsPath}/:step{[0-9]+}/duplicate`, (c) => {
      // Searches within the task from the path, so a step of another task is not found even if its
      // id exists.
      const step = findSteps(idFromPath(c)).find(({ id }) => id === idFromPath(c, 'step'))
      if (!step) throw notFound()
      // The old id is left out so that the copy becomes a row of its own. All other fields are
      // kept except `order`, which puts the copy at the end.
      const { id: _, ...fields } = step
      return c.json({ data: steps.insert({ ...fields, order: nextOrder(step.task_id) }) }, 201)
    })

    admin.post(`${stepsPath}/tool/reorder`, async (c) => {
      const { tasks_progress } = await readBody(c)
      // Ids that belong to another task are skipped without an error, so a request can change the
      // order of this task's steps only.
      const ownStepIds = new Set(findSteps(idFromPath(c)).map(({ id }) => id))
      for (const { id, order } of tasks_progress as { id: number; order: number }[]) {
        if (ownStepIds.has(id)) steps.update(id, { order })
      }
      // Reads the steps again, because the response must show them sorted by the orders just
      // written.
      return c.json({ data: findSteps(idFromPath(c)) })
    })

    admin.post(`${stepsPath}/tool/bulk-delete`, async (c) => {
      const { tasks_progress_ids } = await readBody(c)
      // Walks through the task's own steps instead of the sent ids, so ids of other tasks have no
      // effect. The list is complete before the first removal.
      for (const { id } of findSteps(idFromPath(c))) {
        if ((tasks_progress_ids as number[]).includes(id)) steps.remove(id)
      }
      return c.json({ message: 'Đã xóa' })
    })

    admin.post(`${stepsPath}/import/json`, async (c) => {
      const task_id = idFromPath(c)
      // Calculated before the file is read, so an unknown task fails before any sentence is added.
      // With a last order of 3, the imported steps get 4, 5, 6 and so on, in file order.
      const firstOrder = nextOrder(task_id)
      // A step in the file contains the text of its sentence instead of the id.
      const sent = await readJsonArray((await readBody(c)).file, {
        sentence: optionalText,
        translate_vn: optionalText,
        type: optionalText,
        is_active: optionalBoolean,
      })
      for (const [i, { sentence, translate_vn, ...step }] of sent.entries()) {
        // Without sentence text this is empty or undefined, and the spread below then adds no
        // `sentence_id`.
        const sentenceId = sentence && findOrAddSentence(store, { name: sentence, translate_vn }).id
        // The fixed fields follow the spread so that they win over values from the file. A step
        // without a type becomes "speak", and one without `is_active` is active.
        steps.insert({
          ...step,
          ...(sentenceId && { sentence_id: sentenceId }),
          id: undefined,
          type: (step.type ?? 'speak') as TaskStep['type'],
          is_active: step.is_active ?? true,
          task_id,
          order: firstOrder + i,
          updated_at: new Date().toISOString(),
        })
      }
      return c.json({ imported_count: sent.length })
    })

    addResource(admin, '/tasks/:parent/progresses', steps, {
      parent: { table, key: 'task_id' },
      hasOrderField: true,
      // Also searches the text of the linked sentence, so a step can be found by what the learner
      // says even if its own name is empty.
      where: (step, { search }) =>
        [step.name, step.description, sentences(store).get(step.sentence_id ?? 0)?.name].some(
          (text) => normalizeText(text).includes(normalizeText(search)),
        ),
      required: ['type'],
      numbers: ['sentence_id'],
      json: ['translations'],
      defaults: () => ({ is_active: true }),
      // Accepts the spelling `isActive` as well. It is converted to a boolean in `is_active`, and
      // the alias is set to undefined. Without the alias nothing is derived, so `is_active` stays
      // as sent.
      deriveFields(step) {
        const { isActive } = step as { isActive?: unknown }
        return isActive === undefined ? {} : { is_active: isTrue(isActive), isActive: undefined }
      },
      // The lesson belongs to the task, not to the step, so it is found through `task_id`. This
      // needs the step's task to exist.
      toResponse: (step) => ({
        ...step,
        sentence: sentences(store).get(step.sentence_id ?? 0) ?? null,
        lesson: findLesson(table.get(step.task_id)!),
      }),
    })
  },
}
