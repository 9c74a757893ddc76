import type { StoredTranslations } from '@/admin/kit/translations'

/** A category of words. */
export interface VocabularyCategory {
  id: number
  name: string
  slug?: string | null
  description?: string | null
  /** Path of the stored picture. */
  image?: string | null
  order?: number | null
  is_active?: boolean | null
  translations?: StoredTranslations | null
  vocabularies?: { id: number }[] | null
}
