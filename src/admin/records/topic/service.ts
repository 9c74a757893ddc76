import { getList, path } from '@/api/request'
import type { Topic } from '@/records/course'
import type { Sentence } from '../sentence/types'
import type { Vocabulary } from '../vocabulary/types'

export const ADMIN_TOPICS_API = path`/admin/topics`

interface TopicQuery {
  search?: string
  page?: number
  /** 0 returns all topics. */
  limit?: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
  unit_id?: number | string
}

export const fetchAdminTopics = (query: TopicQuery = {}) =>
  getList<Topic>(ADMIN_TOPICS_API, 'Error fetching topics:', {
    search: query.search ?? '',
    page: query.page ?? 1,
    limit: query.limit ?? 10,
    sortBy: query.sortBy ?? 'order',
    sortOrder: query.sortOrder ?? 'asc',
    unit_id: query.unit_id || undefined,
  })

export const fetchAdminTopicSentences = (topicId: number) =>
  getList<Sentence>(
    path`${ADMIN_TOPICS_API}/${topicId}/sentences`,
    'Error fetching topic sentences:',
  )

export const fetchAdminTopicVocabularies = (topicId: number) =>
  getList<Vocabulary>(
    path`${ADMIN_TOPICS_API}/${topicId}/vocabularies`,
    'Error fetching topic vocabularies:',
  )
