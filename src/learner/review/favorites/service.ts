import { type Query, getList, path } from '@/api/request'
import type { StudiedSentence, StudiedVocabulary } from '@/learner/activity-kit/vocabulary'

/** Some entries hold the favorite, others are the favorite itself. */
type Favorite<Name extends string, Item> = Partial<Record<Name, Item>> | Item

export type FavoriteWord = StudiedVocabulary & {
  /** A full address. */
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
