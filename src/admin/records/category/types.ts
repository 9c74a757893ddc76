import type { StoredTranslations } from '@/admin/kit/translations'

/** A group of words. */
export interface VocabularyCategory {
  id: number
  name: string
  slug?: string | null
  description?: string | null
  /** Stored path of its picture. */
  image?: string | null
  order?: number | null
  is_active?: boolean | null
  translations?: StoredTranslations | null
  vocabularies?: { id: number }[] | null
}
