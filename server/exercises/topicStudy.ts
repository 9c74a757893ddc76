import { courseTables } from '../courses/courses'
import { taughtByTopic } from '../courses/lessonContent'
import { type Feature, type Request, idFromPath, notFound, signedInUser } from '../http'
import { sentences, showSentence } from '../language/sentences'
import { showVocabulary, vocabularies } from '../language/vocabulary'
import { fileUrl } from '../media'
import { translationFor } from '../translations'

/** What quick learning asks for: a topic, and a batch of its words and sentences. */
export const topicStudy: Feature = {
  name: 'topicStudy',

  routes({ learner }, store) {
    const find = (c: Request) => {
      const topic = courseTables(store).topics.get(idFromPath(c))
      if (!topic) throw notFound()
      return topic
    }
    const soundsOf = (c: Request, { audio }: { audio: string | null }) =>
      audio ? [{ audio_url: audio, full_url: fileUrl(c, audio), is_default: true }] : []

    learner.get('/topics/:id', (c) => {
      const topic = find(c)
      return c.json({
        data: { ...topic, translations: translationFor(signedInUser(c), topic.translations) },
      })
    })

    learner.get('/topics/:id/study-list', (c) => {
      const { id: topic_id } = find(c)
      const { method = 'mixed', limit, algorithm } = c.req.query()
      const user = signedInUser(c)
      const words = vocabularies(store)
        .filter(taughtByTopic(store, 'vocabulary', topic_id))
        .map(({ id, word_vn }, place) => {
          const word = showVocabulary(store, id, user)!
          const data = { ...word, meanings: [{ meaning: word_vn }], audios: soundsOf(c, word) }
          return { place, type: 'vocabulary', data }
        })
      const isSaid = taughtByTopic(store, 'sentence', topic_id)
      const said = sentences(store)
        .filter((sentence) => sentence.is_active && isSaid(sentence))
        .map(({ id }, place) => {
          const sentence = showSentence(store, id, user)!
          return { place, type: 'sentence', data: { ...sentence, audios: soundsOf(c, sentence) } }
        })
      const items = [...words, ...said]
        .filter(({ type }) => method === 'mixed' || method === type)
        .toSorted((a, b) => a.place - b.place)
        .slice(0, Number(limit) || 10)
        .map(({ type, data }) => ({ type, data }))
      return c.json({ data: { topic_id, method, algorithm, total: items.length, items } })
    })
  },
}
