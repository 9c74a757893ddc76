import { type Query, getList, path } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

/** The server sends a favorite either directly or inside an object. */
type Favorite<Name extends string, Item> = Partial<Record<Name, Item>> | Item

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
  const words = response.data.map((entry) =>
    'vocabulary' in entry && entry.vocabulary ? entry.vocabulary : (entry as FavoriteWord),
  )
  return { ...response, data: words }
}

export async function fetchFavoriteSentences(params: Query = {}) {
  const { data } = await getList<Favorite<'sentence', StudiedSentence>>(
    path`/favorite-sentences`,
    'Error fetching favorite sentences:',
    params,
  )
  return data.map((entry) =>
    'sentence' in entry && entry.sentence ? entry.sentence : (entry as StudiedSentence),
  )
}
