/*
 * Sets up the administrators' routes for the course tree, where a unit belongs to a course, a
 * topic to a unit and a lesson to a topic. The three levels share one resource setup that differs
 * only in parent, defaults and response. Separate routes switch and reorder lessons, and a second
 * shared setup attaches sentences and words to topics by rewriting the id lists stored on the
 * topic.
 */
import { type Feature, readBody, idFromPath, notFound, rowFromPath } from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import { isTrue } from '../lists'
import { addResource } from '../resource'
import type { Row, Store, Table } from '../store'
import { courseTables, progresses } from './courses'
import type { Lesson, Topic } from './records'
import { contentFields, createTopicFilter } from './lessonContent'

export const toAdminLesson = (store: Store, lesson: Lesson) => ({
  ...lesson,
  ...contentFields(store, lesson),
})
/**
 * Sentences are found with the topic filter rather than read from `sentence_ids`, because that
 * list can still be undefined.
 */
export const toAdminTopic = (store: Store, topic: Topic) => ({
  ...topic,
  sentences: sentences(store)
    .filter(createTopicFilter(store, 'sentence', topic.id))
    .map(({ id, name }) => ({ id, name })),
})

/** Endpoints for administrators to edit units, topics and lessons, and the words and sentences of a topic. */
export const structure: Feature = {
  name: 'structure',

  routes({ admin }, store) {
    const { courses, units, topics, lessons } = courseTables(store)
    lessons.owns(progresses(store), 'lesson_id')

    function addEndpoints<T extends Row & { name: string; order: number }>(
      path: string,
      table: Table<T>,
      parent: { table: Pick<Table<Row>, 'get' | 'owns'>; key: keyof T & string },
      options: {
        defaults?: Partial<T>
        numbers?: (keyof T & string)[]
        toResponse?: (row: T) => object
      },
    ) {
      addResource(admin, path, table, {
        paging: 'meta',
        parent,
        search: ['name'],
        filters: [parent.key],
        required: ['name', parent.key],
        switches: ['is_active' as keyof T & string],
        json: ['translations'],
        hasPlace: true,
        ...options,
        // Comes after the spread of `options` so that a level's own defaults are merged with the
        // common ones instead of replacing them.
        defaults: () =>
          ({
            description: '',
            thumbnail: null,
            is_active: true,
            translations: {},
            ...options.defaults,
          }) as unknown as Partial<T>,
      })
    }
    addEndpoints('/units', units, { table: courses, key: 'course_id' }, {})
    // New topics start with empty lists, not undefined ones, so they count as already decided by
    // an administrator.
    addEndpoints(
      '/topics',
      topics,
      { table: units, key: 'unit_id' },
      {
        defaults: { sentence_ids: [], vocabulary_ids: [] },
        toResponse: (topic) => toAdminTopic(store, topic),
      },
    )
    addEndpoints(
      '/lessons',
      lessons,
      { table: topics, key: 'topic_id' },
      {
        numbers: ['content_id'],
        defaults: { type: '', content_id: null },
        toResponse: (lesson) => toAdminLesson(store, lesson),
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
        // Lessons of another topic and unknown ids are skipped without an error, and the rest of
        // the list is still applied.
        if (lessons.get(id)?.topic_id === idFromPath(c, 'topic')) lessons.update(id, { order })
      }
      return c.json({ success: true })
    })

    const addItemEndpoints = (
      path: string,
      kind: 'sentence' | 'vocabulary',
      table: Table<Row & { topic_id: number | null }>,
    ) => {
      // The same name, such as `sentence_ids`, serves as the field in the request and as the field
      // on the topic.
      const key = `${kind}_ids` as const
      const taughtItems = (topicId: number) => table.filter(createTopicFilter(store, kind, topicId))
      const taughtIds = (topicId: number) => taughtItems(topicId).map(({ id }) => id)
      const itemsPath = `/topics/:id{[0-9]+}/${path}`

      admin.get(itemsPath, (c) => c.json({ data: taughtItems(rowFromPath(c, topics).id) }))
      admin.post(itemsPath, async (c) => {
        const { id: topicId } = rowFromPath(c, topics)
        // Converts ids sent as text to numbers and drops those without a row in the table.
        const sent = ((await readBody(c))[key] as unknown[])
          .map(Number)
          .filter((id) => table.get(id))
        // Builds on the ids taught now, so the first change turns them into a stored list. The set
        // removes repeats: 3 and 5 plus a sent 5 stay 3 and 5.
        topics.update(topicId, { [key]: [...new Set([...taughtIds(topicId), ...sent])] })
        return c.json({ success: true })
      })
      admin.delete(`${itemsPath}/:item{[0-9]+}`, (c) => {
        const { id: topicId } = rowFromPath(c, topics)
        // Writes back what remains. Removing an item that is not attached still succeeds and keeps
        // the taught ids as they were.
        topics.update(topicId, {
          [key]: taughtIds(topicId).filter((id) => id !== idFromPath(c, 'item')),
        })
        return c.json({ success: true })
      })
    }
    addItemEndpoints('sentences', 'sentence', sentences(store))
    addItemEndpoints('vocabularies', 'vocabulary', vocabularies(store))
  },
}
