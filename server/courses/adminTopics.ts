/*
 * Lists topics for administrators, and the sentences and vocabulary that a topic uses. `contentOf`
 * serves both content endpoints, because both kinds of rows refer to a topic by `topic_id`.
 */
import { type Feature, type Request, idOf, notFound } from '../http'
import { sentences } from '../language/sentences'
import { vocabularies } from '../language/vocabulary'
import { listPage } from '../lists'
import { courseTables } from './courses'
import { contentId } from './lessonContent'

export const adminTopics: Feature = {
  name: 'admin-topics',

  routes({ admin }, store) {
    const { topics } = courseTables(store)
    const contentOf = <T extends { topic_id: number | null }>(c: Request, rows: T[]) => {
      const topic = topics.get(idOf(c))
      if (!topic) throw notFound()
      // Compares with `contentId(topic.id)` and not with the topic's own id, because the content
      // can be stored under a different id.
      return { data: rows.filter((row) => row.topic_id === contentId(topic.id)) }
    }

    admin.get('/topics', (c) =>
      c.json(listPage(c, topics.all(), { search: ['name'], filters: ['unit_id'] })),
    )
    admin.get('/topics/:id{[0-9]+}/sentences', (c) => c.json(contentOf(c, sentences(store).all())))
    admin.get('/topics/:id{[0-9]+}/vocabularies', (c) =>
      c.json(contentOf(c, vocabularies(store).all())),
    )
  },
}
