import type { Data } from '@/api/responses'
import { del, getList, path, post } from '@/api/request'
import { omitEmpty } from '@/api/query'
import type { VocabularyCategory } from './types'

export const ADMIN_VOCABULARY_CATEGORIES_API = path`/admin/vocabulary-categories`

interface CategoryQuery {
  keyword?: string
  is_active?: string | boolean
  page?: number
  per_page?: number
}

export const fetchAdminVocabularyCategories = ({
  keyword,
  is_active,
  page = 1,
  per_page = 15,
}: CategoryQuery = {}) =>
  getList<VocabularyCategory>(
    ADMIN_VOCABULARY_CATEGORIES_API,
    'Error fetching vocabulary categories:',
    omitEmpty({ keyword, is_active, page, per_page }),
  )

export const createAdminVocabularyCategory = (form: FormData) =>
  post<Data<VocabularyCategory>>(
    ADMIN_VOCABULARY_CATEGORIES_API,
    'Error creating vocabulary category:',
    form,
  )

export const updateAdminVocabularyCategory = (id: number, form: FormData) =>
  post<Data<VocabularyCategory>>(
    path`${ADMIN_VOCABULARY_CATEGORIES_API}/${id}`,
    'Error updating vocabulary category:',
    form,
  )

export const deleteAdminVocabularyCategory = (id: number) =>
  del(path`${ADMIN_VOCABULARY_CATEGORIES_API}/${id}`, 'Error deleting vocabulary category:')
