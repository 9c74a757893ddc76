import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, getList, path, post } from '@/api/request'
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

export const createAdminVocabulary = (form: FormData) =>
  post<Data<Vocabulary>>(ADMIN_VOCABULARIES_API, 'Error creating vocabulary:', form)

export const updateAdminVocabulary = (id: number, form: FormData) =>
  post<Data<Vocabulary>>(path`${ADMIN_VOCABULARIES_API}/${id}`, 'Error updating vocabulary:', form)

export const deleteAdminVocabulary = (id: number) =>
  del(path`${ADMIN_VOCABULARIES_API}/${id}`, 'Error deleting vocabulary:')
