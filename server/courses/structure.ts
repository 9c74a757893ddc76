import { type Feature, type Request, readBody, idFromPath, notFound } from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import { isTrue } from '../lists'
import { resource } from '../resource'
import type { Row, Store, Table } from '../store'
import { courseTables, progresses } from './courses'
import type { Lesson, Topic } from './records'
import { linkOf, taughtIn } from './lessonContent'

/** A lesson and a topic as administrators read them, in lists and in their course. */
export const showLesson = (store: Store, lesson: Lesson) => ({
  ...lesson,
  ...linkOf(store, lesson),
})
export const showTopic = (store: Store, topic: Topic) => ({
  ...topic,
  sentences: sentences(store)
    .filter(taughtIn(store, 'sentence', topic.id))
    .map(({ id, name }) => ({ id, name })),
})

/** The units, topics and lessons of the courses, and the words and sentences that topics teach. */
export const structure: Feature = {
  name: 'structure',

  routes({ admin }, store) {
    const { courses, units, topics, lessons } = courseTables(store)
    lessons.owns(progresses(store), 'lesson_id')

    function branches<T extends Row & { name: string; order: number }>(
      path: string,
      table: Table<T>,
      parent: { table: Pick<Table<Row>, 'get' | 'owns'>; key: keyof T & string },
      more: {
        defaults?: Partial<T>
        numbers?: (keyof T & string)[]
        toResponse?: (row: T) => object
      },
    ) {
      resource(admin, path, table, {
        paging: 'meta',
        parent,
        search: ['name'],
        filters: [parent.key],
        required: ['name', parent.key],
        switches: ['is_active' as keyof T & string],
        json: ['translations'],
        ...more,
        numbers: ['order', ...(more.numbers ?? [])],
        defaults: () =>
          ({
            description: '',
            thumbnail: null,
            is_active: true,
            translations: {},
            ...more.defaults,
          }) as unknown as Partial<T>,
        /** 0 is what forms begin with, not a place: a new row comes last, an old one stays. */
        deriveFields(row, old) {
          const beside = table.filter((other) => other[parent.key] === row[parent.key])
          const next = 1 + Math.max(0, ...beside.map(({ order }) => order))
          return { order: row.order || old?.order || next } as Partial<T>
        },
      })
    }
    branches('/units', units, { table: courses, key: 'course_id' }, {})
    branches(
      '/topics',
      topics,
      { table: units, key: 'unit_id' },
      {
        defaults: { sentence_ids: [], vocabulary_ids: [] },
        toResponse: (topic) => showTopic(store, topic),
      },
    )
    branches(
      '/lessons',
      lessons,
      { table: topics, key: 'topic_id' },
      {
        numbers: ['content_id'],
        defaults: { type: '', content_id: null },
        toResponse: (lesson) => showLesson(store, lesson),
      },
    )

    admin.post('/lessons/:id{[0-9]+}/active', async (c) => {
      const is_active = isTrue((await readBody(c)).is_active)
      if (!lessons.update(idFromPath(c), { is_active })) throw notFound()
      return c.json({ success: true })
    })
    admin.post('/lessons/:topic{[0-9]+}/reorder', async (c) => {
      const sent = (await readBody(c)).lessons as { id: number; order: number }[]
      for (const { id, order } of sent) {
        if (lessons.get(id)?.topic_id === idFromPath(c, 'topic')) lessons.update(id, { order })
      }
      return c.json({ success: true })
    })

    const topicOf = (c: Request) => {
      const topic = topics.get(idFromPath(c))
      if (!topic) throw notFound()
      return topic.id
    }
    const items = (
      path: string,
      kind: 'sentence' | 'vocabulary',
      bank: Table<Row & { topic_id: number | null }>,
    ) => {
      const key = `${kind}_ids` as const
      const taught = (topicId: number) => bank.filter(taughtIn(store, kind, topicId))
      const idsOf = (topicId: number) => taught(topicId).map(({ id }) => id)
      const all = `/topics/:id{[0-9]+}/${path}`

      admin.get(all, (c) => c.json({ data: taught(topicOf(c)) }))
      admin.post(all, async (c) => {
        const topic = topicOf(c)
        const sent = ((await readBody(c))[key] as unknown[])
          .map(Number)
          .filter((id) => bank.get(id))
        topics.update(topic, { [key]: [...new Set([...idsOf(topic), ...sent])] })
        return c.json({ success: true })
      })
      admin.delete(`${all}/:item{[0-9]+}`, (c) => {
        const topic = topicOf(c)
        topics.update(topic, { [key]: idsOf(topic).filter((id) => id !== idFromPath(c, 'item')) })
        return c.json({ success: true })
      })
    }
    items('sentences', 'sentence', sentences(store))
    items('vocabularies', 'vocabulary', vocabularies(store))
  },
}
