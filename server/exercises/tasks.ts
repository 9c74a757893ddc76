import type { User } from '../accounts/records'
import { type Feature, idFromPath, notFound, signedInUser } from '../http'
import { sortByOrder } from '../lists'
import { findLessonOfRecord } from '../courses/lessonContent'
import { topics } from '../seed/curriculum'
import { sentences, showSentence } from '../language/sentences'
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

/** One step of a task. */
export interface TaskProgress extends Row {
  task_id: number
  type: 'guide' | 'video' | 'speak' | 'fill' | 'speak_hidden' | 'listen_repeat'
  order: number
  is_active: boolean
  name?: string
  description?: string
  translations?: Translations<Texts>
  /** Address of a video. */
  src?: string
  sentence_id?: number
  /** Accepted answers, separated by ";". */
  expected_response?: string
  suggest?: string
  /** Places of the hidden words, from 0, separated by ",". */
  blank_order?: string
  sentence_play_audio?: '' | 'en' | 'vi'
  updated_at?: string
}

export const tasks = (store: Store): Table<Task> => store.table('tasks')
export const taskProgresses = (store: Store): Table<TaskProgress> => store.table('task_progresses')

const guide: Partial<TaskProgress> = {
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

/** The drill of a topic: its sentences in turn, each harder to say from memory than the one before. */
const drill: Partial<TaskProgress>[] = [
  { type: 'listen_repeat' },
  { type: 'speak' },
  { type: 'fill', blank_order: '1,3' },
  { type: 'speak_hidden' },
]

/** Gives a task that drill over the sentences, after the steps that it has. */
export function addDrill(store: Store, task_id: number, sentenceIds: number[]) {
  const before = taskProgresses(store).filter((step) => step.task_id === task_id)
  const last = Math.max(0, ...before.map(({ order }) => order))
  const spoken = sentenceIds.map((sentence_id, i) => ({
    ...drill[i % drill.length],
    sentence_id,
    sentence_play_audio: 'en',
  }))
  const updated_at = new Date().toISOString()
  for (const [i, step] of [guide, ...spoken].entries()) {
    const fields = { ...step, task_id, order: last + i + 1, is_active: true, updated_at }
    taskProgresses(store).insert(fields as Fields<TaskProgress>)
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
      const said = sentences(store).filter((sentence) => sentence.topic_id === i + 1)
      const first = said.slice(0, drill.length).map(({ id }) => id)
      addDrill(store, task.id, first)
    }
  },

  routes({ learner }, store) {
    sentences(store).owns(taskProgresses(store), 'sentence_id')
    const showStep = (step: TaskProgress, user: User) => ({
      ...step,
      translations: translationFor(user, step.translations),
      sentence: step.sentence_id ? showSentence(store, step.sentence_id, user) : null,
    })

    learner.get('/tasks/:id', (c) => {
      const task = tasks(store).get(idFromPath(c))
      if (!task) throw notFound()
      const { translations, ...fields } = task
      const translation = translationFor(signedInUser(c), translations)
      return c.json({
        data: { ...fields, translation, lesson_id: findLessonOfRecord(store, 'task', task) },
      })
    })

    learner.get('/tasks/:id/progresses', (c) => {
      const id = idFromPath(c)
      const steps = taskProgresses(store).filter((step) => step.task_id === id && step.is_active)
      // A drill has one order, whatever the query wishes.
      return c.json({ data: sortByOrder(steps).map((step) => showStep(step, signedInUser(c))) })
    })
  },
}
