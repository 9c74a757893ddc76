import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, getList, getRecord, path, post } from '@/api/request'
import type { Vocabulary } from './types'

export const ADMIN_VOCABULARIES_API = path`/admin/vocabularies`

interface VocabularyQuery {
  keywords?: string
  word?: string
  word_vn?: string
  word_type?: string
  level?: string | number
  category_id?: string | number
  /** Filters by missing data or by status. For example, "no_audio" returns words without audio. */
  display_option?: string
  page?: number
  per_page?: number
}

export const fetchAdminVocabularies = ({
  page = 1,
  per_page = 15,
  ...query
}: VocabularyQuery = {}) =>
  getList<Vocabulary>(
    ADMIN_VOCABULARIES_API,
    'Error fetching vocabularies:',
    omitEmpty({ ...query, page, per_page }),
  )

/**
 * Returns the first matches of a search, and the word that is equal to the text even if it isn't among them: the commonest
 * words, such as "in", are part of too many others.
 */
export async function searchAdminVocabularies(
  text: string,
  query: VocabularyQuery & { per_page: number },
): Promise<Vocabulary[]> {
  const { data: matches } = await fetchAdminVocabularies(query)
  const name = text.trim().toLowerCase()
  const isFound = matches.some(({ word }) => word.toLowerCase() === name)
  if (!name || isFound || matches.length < query.per_page) return matches
  // Without this word, the matches are still useful.
  const word = await getRecord<Vocabulary>(path`/vocabularies/word/${name}`, null).catch(
    () => undefined,
  )
  return word ? [word.data, ...matches] : matches
}

export const createAdminVocabulary = (form: FormData) =>
  post<Data<Vocabulary>>(ADMIN_VOCABULARIES_API, 'Error creating vocabulary:', form)

export const updateAdminVocabulary = (id: number, form: FormData) =>
  post<Data<Vocabulary>>(path`${ADMIN_VOCABULARIES_API}/${id}`, 'Error updating vocabulary:', form)

export const deleteAdminVocabulary = (id: number) =>
  del(path`${ADMIN_VOCABULARIES_API}/${id}`, 'Error deleting vocabulary:')
