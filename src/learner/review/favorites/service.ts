import { type Query, getList, path } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

/**
 * The server sends a favorite either directly or inside an object. That object has an id of its own. It contains null
 * if the word or sentence was deleted.
 */
type Favorite<Name extends string, Item> = Record<Name, Item | null> | Item

export type FavoriteWord = StudiedVocabulary & {
  /** A full URL, unlike `image`. */
  image_url?: string | null
}

export async function fetchFavoriteVocabularies(params: Query = {}) {
  const response = await getList<Favorite<'vocabulary', FavoriteWord>>(
    path`/favorite-vocabularies`,
    'Error fetching favorite vocabularies:',
    params,
  )
  const words = response.data.flatMap((entry) =>
    'vocabulary' in entry ? (entry.vocabulary ?? []) : entry,
  )
  return { ...response, data: words }
}

export async function fetchFavoriteSentences(params: Query = {}) {
  const { data } = await getList<Favorite<'sentence', StudiedSentence>>(
    path`/favorite-sentences`,
    'Error fetching favorite sentences:',
    params,
  )
  return data.flatMap((entry) => ('sentence' in entry ? (entry.sentence ?? []) : entry))
}
