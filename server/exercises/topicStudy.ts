/*
 * Serves quick practice for a topic: the topic itself, and a short list of its words and
 * sentences. Both sorts of item get the same shape and a place within their own sort, so that one
 * chain can filter, interleave and shorten them.
 */
import { courseTables } from '../courses/courses'
import { createTopicFilter } from '../courses/lessonContent'
import { type Feature, type Context, signedInUser, rowFromPath } from '../http'
import { sentences, sentenceForLearner } from '../language/sentences'
import { vocabularyForLearner, vocabularies } from '../language/vocabulary'
import { fileUrl } from '../media'
import { translationFor } from '../translations'

/** Endpoints for quick practice: a topic, and some of its words and sentences. */
export const topicStudy: Feature = {
  name: 'topicStudy',

  routes({ learner }, store) {
    const { topics } = courseTables(store)
    // Returns a list even without a recording, so `audios` is an empty array and not null.
    const listAudios = (c: Context, { audio }: { audio: string | null }) =>
      audio ? [{ audio_url: audio, full_url: fileUrl(c, audio), is_default: true }] : []

    learner.get('/topics/:id', (c) => {
      const topic = rowFromPath(c, topics)
      return c.json({
        data: { ...topic, translations: translationFor(signedInUser(c), topic.translations) },
      })
    })

    learner.get('/topics/:id/study-list', (c) => {
      const { id: topic_id } = rowFromPath(c, topics)
      const { method = 'mixed', limit, algorithm } = c.req.query()
      const user = signedInUser(c)
      const wordItems = vocabularies(store)
        .filter(createTopicFilter(store, 'vocabulary', topic_id))
        .map(({ id, word_vn }, place) => {
          const word = vocabularyForLearner(store, id, user)!
          const data = { ...word, meanings: [{ meaning: word_vn }], audios: listAudios(c, word) }
          return { place, type: 'vocabulary', data }
        })
      const isTaught = createTopicFilter(store, 'sentence', topic_id)
      const sentenceItems = sentences(store)
        .filter((sentence) => sentence.is_active && isTaught(sentence))
        .map(({ id }, place) => {
          const sentence = sentenceForLearner(store, id, user)!
          return { place, type: 'sentence', data: { ...sentence, audios: listAudios(c, sentence) } }
        })
      // Places start at 0 in both lists and the sort is stable, so words w0, w1 and sentences s0,
      // s1 become w0, s0, w1, s1. Sorting has to come before the cut, or the words could fill the
      // whole list. A limit that is missing, 0 or not a number becomes 10.
      const items = [...wordItems, ...sentenceItems]
        .filter(({ type }) => method === 'mixed' || method === type)
        .toSorted((a, b) => a.place - b.place)
        .slice(0, Number(limit) || 10)
        .map(({ type, data }) => ({ type, data }))
      // `total` counts the items after the cut, not all items of the topic. `algorithm` is only
      // sent back and doesn't affect the choice.
      return c.json({ data: { topic_id, method, algorithm, total: items.length, items } })
    })
  },
}
