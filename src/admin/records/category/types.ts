import type { StoredTranslations } from '@/admin/kit/translations'

/** A group of words. */
export interface VocabularyCategory {
  id: number
  name: string
  slug?: string
  description?: string | null
  /** Stored path of its picture. */
  image?: string | null
  order?: number
  is_active?: boolean
  translations?: StoredTranslations
  vocabularies?: { id: number }[]
}
