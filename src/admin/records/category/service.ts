import { getList, path } from '@/api/request'
import { filled } from '@/api/query'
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
    filled({ keyword, is_active, page, per_page }),
  )
