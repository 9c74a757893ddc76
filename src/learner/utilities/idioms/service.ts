/*
 * Requests one page of vocabulary entries, page 1 with 15 entries unless the caller says
 * otherwise, and turns an empty keyword or word type into undefined.
 */
import { getList, path } from '@/api/request'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'

export type Idiom = Vocabulary & { id: number }

interface VocabularyQuery {
  keywords?: string
  word_type?: string
  page?: number
  per_page?: number
}

export const fetchVocabularies = ({
  keywords,
  word_type,
  page = 1,
  per_page = 15,
}: VocabularyQuery) =>
  getList<Idiom>(path`/vocabularies`, 'Error fetching vocabularies:', {
    keywords: keywords || undefined,
    word_type: word_type || undefined,
    page,
    per_page,
  })
