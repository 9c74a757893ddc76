import type { User } from '../accounts/accounts'
import { favoriteRoutes, isFavorite } from './favorites'
import { soundOf } from './recordings'
import type { Feature } from '../http'
import { listPage } from '../lists'
import { recording, topics } from '../seed/curriculum'
import { idioms, soundWords, spokenSounds } from '../seed/sounds'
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

/** A word as learners see it, or visitors. */
export function showVocabulary(store: Store, id: number, user?: User) {
  const word = vocabularies(store).get(id)
  if (!word) return null
  const translations = user ? translationFor(user, word.translations) : null
  const is_favorite = user ? isFavorite(store, 'vocabulary', user, id) : false
  return { ...word, audio: soundOf(store, 'Vocabulary', word), translations, is_favorite }
}

// Addresses carry "thank you" as "thank-you" too.
const spelling = (word: string) => word.toLowerCase().replaceAll('-', ' ')

export const vocabulary: Feature = {
  name: 'vocabulary',

  seed(store) {
    const insert = (fields: Partial<Vocabulary> & Pick<Vocabulary, 'word' | 'word_vn'>) =>
      vocabularies(store).insert({
        topic_id: null,
        word_type: '',
        ipa: '',
        definition: '',
        definition_vn: '',
        example: '',
        example_vn: '',
        image: null,
        audio: null,
        translations: { vi: { word: fields.word_vn, example: fields.example_vn } },
        ...fields,
      })
    for (const [i, topic] of topics.entries()) {
      for (const { word, ipa, type, vi } of topic.words) {
        const [example, example_vn] =
          topic.sentences.find(([text]) => text.toLowerCase().includes(word)) ?? []
        insert({
          topic_id: i + 1,
          word,
          word_vn: vi,
          word_type: type,
          ipa,
          example: example ?? '',
          example_vn: example_vn ?? '',
          audio: recording('word', vocabularies(store).all().length + 1),
        })
      }
    }
    for (const [i, [word, ipa, word_type, word_vn]] of soundWords.entries()) {
      const audio = i < spokenSounds ? recording('sound', i + 1) : null
      insert({ word, word_vn, word_type, ipa, audio })
    }
    for (const [i, { idiom, ipa = '', vi, example = [], picture, isSpoken }] of idioms.entries()) {
      insert({
        word: idiom,
        word_vn: vi,
        word_type: 'idiom',
        ipa,
        example: example[0] ?? '',
        example_vn: example[1] ?? '',
        image: picture ? `images/topic-${picture}.webp` : null,
        audio: isSpoken ? recording('idiom', i + 1) : null,
      })
    }
  },

  routes({ open, learner }, store) {
    open.get('/vocabularies', (c) => {
      const { data, meta } = listPage(c, vocabularies(store).all(), {
        search: ['word', 'word_vn'],
        searchAs: 'keywords',
        filters: ['word_type'],
        perPage: 15,
      })
      return c.json({ data: data.map(({ id }) => showVocabulary(store, id, c.get('user'))), meta })
    })

    open.get('/vocabularies/word/:word', (c) => {
      const wanted = spelling(c.req.param('word'))
      const found = vocabularies(store).find(({ word }) => spelling(word) === wanted)
      return c.json({ data: found ? showVocabulary(store, found.id, c.get('user')) : null })
    })

    favoriteRoutes(learner, store, {
      kind: 'vocabulary',
      table: vocabularies(store),
      path: '/favorite-vocabularies',
      show: (id, user) => showVocabulary(store, id, user),
    })
  },
}
