import type { User } from '../accounts/accounts'
import { favoriteRoutes, isFavorite } from './favorites'
import { type Feature, userOf } from '../http'
import { recording, topics } from '../seed/curriculum'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

export interface Vocabulary extends Row {
  topic_id: number | null
  word: string
  word_vn: string
  word_type: string
  ipa: string
  definition: string
  definition_vn: string
  example: string
  example_vn: string
  image: string | null
  audio: string | null
  translations: Translations<{ word: string; definition?: string; example?: string }>
}

export const vocabularies = (store: Store): Table<Vocabulary> => store.table('vocabularies')

/** A word as learners see it. */
export function showVocabulary(store: Store, id: number, user: User) {
  const word = vocabularies(store).get(id)
  if (!word) return null
  const translations = translationFor(user, word.translations)
  return { ...word, translations, is_favorite: isFavorite(store, 'vocabulary', user, id) }
}

// Addresses carry "thank you" as "thank-you" too.
const spelling = (word: string) => word.toLowerCase().replaceAll('-', ' ')

export const vocabulary: Feature = {
  name: 'vocabulary',

  seed(store) {
    for (const [i, topic] of topics.entries()) {
      for (const { word, ipa, type, vi } of topic.words) {
        const [example, example_vn] =
          topic.sentences.find(([text]) => text.toLowerCase().includes(word)) ?? []
        vocabularies(store).insert({
          topic_id: i + 1,
          word,
          word_vn: vi,
          word_type: type,
          ipa,
          definition: '',
          definition_vn: '',
          example: example ?? '',
          example_vn: example_vn ?? '',
          image: null,
          audio: recording('word', vocabularies(store).all().length + 1),
          translations: { vi: { word: vi, example: example_vn } },
        })
      }
    }
  },

  routes({ learner }, store) {
    learner.get('/vocabularies/word/:word', (c) => {
      const wanted = spelling(c.req.param('word'))
      const found = vocabularies(store).find(({ word }) => spelling(word) === wanted)
      return c.json({ data: found ? showVocabulary(store, found.id, userOf(c)) : null })
    })

    favoriteRoutes(learner, store, {
      kind: 'vocabulary',
      path: '/favorite-vocabularies',
      show: (id, user) => showVocabulary(store, id, user),
    })
  },
}
