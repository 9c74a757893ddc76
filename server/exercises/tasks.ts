/*
 * Stores tasks with their ordered steps and serves both to learners. Seeding creates one task per
 * topic and fills it through `addDrillSteps`, which other code can also call for an existing task.
 * It picks sentences by topic, so they must be stored before this seed runs. A drill step holds a
 * sentence id, and the sentence itself is looked up when the steps are requested.
 */
import type { User } from '../accounts/records'
import { type Feature, activeRowFromPath, idFromPath, signedInUser } from '../http'
import { sortByOrder } from '../lists'
import { findLessonIdForLearner } from '../courses/courses'
import { topics } from '../seed/curriculum'
import { sentences, sentenceForLearner } from '../language/sentences'
import { lastOrder } from '../order'
import type { Fields, Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

interface Texts {
  name: string
  description?: string
}

export interface Task extends Row {
  name: string
  description: string
  order: number
  is_active: boolean
  thumbnail: string | null
  lesson_id: number | null
  translations: Translations<Texts>
  created_at: string
}

/** A step of a task. The API calls these steps "progresses". */
export interface TaskStep extends Row {
  task_id: number
  type: 'guide' | 'video' | 'speak' | 'fill' | 'speak_hidden' | 'listen_repeat'
  order: number
  is_active: boolean
  name?: string
  description?: string
  translations?: Translations<Texts>
  /** The URL of a video. */
  src?: string
  sentence_id?: number
  /** Accepted answers, separated by ";". */
  expected_response?: string
  suggest?: string
  /** The positions of the hidden words, separated by ",". The first word has position 0. */
  blank_order?: string
  sentence_play_audio?: '' | 'en' | 'vi'
  updated_at?: string
}

export const tasks = (store: Store): Table<Task> => store.table('tasks')
export const taskSteps = (store: Store): Table<TaskStep> => store.table('task_progresses')

/**
 * Has no `sentence_id`, so its response contains null as the sentence. The object is a shared
 * template: `addDrillSteps` copies it for each task and must not change it.
 */
const guideStep: Partial<TaskStep> = {
  type: 'guide',
  name: 'Listen, then speak',
  description: 'Press the microphone and say the sentence. Each word you say right turns green.',
  translations: {
    vi: {
      name: 'Nghe rồi nói',
      description: 'Bấm micro và nói theo câu mẫu. Từ nào nói đúng sẽ chuyển sang màu xanh.',
    },
  },
}

/** The kinds of steps in a drill, from easy to difficult. Each step practises a different sentence. */
const drillSteps: Partial<TaskStep>[] = [
  { type: 'listen_repeat' },
  { type: 'speak' },
  { type: 'fill', blank_order: '1,3' },
  { type: 'speak_hidden' },
]

/** Adds a guide to the end of a task, followed by one step for each sentence. */
export function addDrillSteps(store: Store, task_id: number, sentenceIds: number[]) {
  const existingSteps = taskSteps(store).filter((step) => step.task_id === task_id)
  // Numbering continues after the steps that the task already has. If the last one has order 5,
  // the guide gets 6 and the first sentence 7.
  const firstOrder = lastOrder(existingSteps) + 1
  // The kinds repeat when there are more sentences than kinds: the fifth sentence has index 4, and
  // 4 % 4 = 0 selects 'listen_repeat' again.
  const sentenceSteps = sentenceIds.map((sentence_id, i) => ({
    ...drillSteps[i % drillSteps.length],
    sentence_id,
    sentence_play_audio: 'en',
  }))
  const updated_at = new Date().toISOString()
  for (const [i, step] of [guideStep, ...sentenceSteps].entries()) {
    // The guide is entry 0, so `i` already counts it. The fields after the spread are the same for
    // both sorts of step and would replace equal names in the template.
    const fields = { ...step, task_id, order: firstOrder + i, is_active: true, updated_at }
    taskSteps(store).insert(fields as Fields<TaskStep>)
  }
}

export const speakingTasks: Feature = {
  name: 'tasks',

  seed(store) {
    for (const [i, topic] of topics.entries()) {
      const task = tasks(store).insert({
        id: i + 1,
        name: topic.name,
        description: '',
        order: i + 1,
        is_active: true,
        thumbnail: null,
        lesson_id: null,
        translations: { vi: { name: topic.vi } },
        created_at: new Date().toISOString(),
      })
      // Relies on topic ids being the position in `topics` plus one: index 0 selects the sentences
      // with `topic_id` 1.
      const topicSentences = sentences(store).filter((sentence) => sentence.topic_id === i + 1)
      // Takes at most one sentence for each kind of drill step. A topic with two sentences gets a
      // guide and two steps, and one without sentences gets only the guide.
      const sentenceIds = topicSentences.slice(0, drillSteps.length).map(({ id }) => id)
      addDrillSteps(store, task.id, sentenceIds)
    }
  },

  routes({ learner }, store) {
    sentences(store).owns(taskSteps(store), 'sentence_id')
    // Replaces the stored translations in all languages with the result for this user. A step
    // without a sentence id gets null instead of a lookup.
    const toStepResponse = (step: TaskStep, user: User) => ({
      ...step,
      translations: translationFor(user, step.translations),
      sentence: step.sentence_id ? sentenceForLearner(store, step.sentence_id, user) : null,
    })

    learner.get('/tasks/:id', (c) => {
      const task = activeRowFromPath(c, tasks(store))
      // Takes the stored `translations` out of the row, so that the response has only the singular
      // `translation` for this user.
      const { translations, ...fields } = task
      const user = signedInUser(c)
      const translation = translationFor(user, translations)
      const lesson_id = findLessonIdForLearner(store, user, 'task', task)
      return c.json({ data: { ...fields, translation, lesson_id } })
    })

    learner.get('/tasks/:id/progresses', (c) => {
      // Only the steps are searched, not the task, so an id without steps gives an empty list
      // instead of a 404.
      const id = idFromPath(c)
      const steps = taskSteps(store).filter((step) => step.task_id === id && step.is_active)
      // Ignore the order that the query asks for, because the steps of a task have a fixed order.
      return c.json({
        data: sortByOrder(steps).map((step) => toStepResponse(step, signedInUser(c))),
      })
    })
  },
}
