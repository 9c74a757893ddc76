import type { User } from '../accounts/accounts'
import { favoriteRoutes, isFavorite } from './favorites'
import { soundOf } from './recordings'
import type { Feature } from '../http'
import { recording, topics } from '../seed/curriculum'
import pronunciations from '../seed/pronunciations.json'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

export interface Sentence extends Row {
  topic_id: number | null
  name: string
  ipa: string
  translate_vn: string
  image: string | null
  audio: string | null
  audio_vn: string | null
  is_active: boolean
  translations: Translations<{ name: string }>
}

export const sentences = (store: Store): Table<Sentence> => store.table('sentences')

/** A sentence as learners see it. */
export function showSentence(store: Store, id: number, user: User) {
  const sentence = sentences(store).get(id)
  if (!sentence) return null
  const translations = translationFor(user, sentence.translations)
  return {
    ...sentence,
    audio: soundOf(store, 'Sentence', sentence),
    translations,
    is_favorite: isFavorite(store, 'sentence', user, id),
  }
}

export const sentenceBank: Feature = {
  name: 'sentences',

  seed(store) {
    for (const [i, topic] of topics.entries()) {
      for (const [j, [name, vi]] of topic.sentences.entries()) {
        sentences(store).insert({
          topic_id: i + 1,
          name,
          ipa: `/${pronunciations[i]![j]}/`,
          translate_vn: vi,
          image: null,
          audio: recording('sentence', sentences(store).all().length + 1),
          audio_vn: null,
          is_active: true,
          translations: { vi: { name: vi } },
        })
      }
    }
  },

  routes({ learner }, store) {
    favoriteRoutes(learner, store, {
      kind: 'sentence',
      path: '/favorite-sentences',
      show: (id, user) => showSentence(store, id, user),
    })
  },
}
