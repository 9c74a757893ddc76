import type { StoredTranslations } from '@/admin/kit/translations'
import type { Audio } from '@/admin/records/audio/types'

export interface Story {
  id: number
  title: string
  content_en: string
  content_vi?: string | null
  level_id?: number | null
  level?: { code?: string | null; name: string } | null
  is_active?: boolean | null
  thumbnail_url?: string | null
  /** Stored paths and URLs of old recordings. Newer stories have one recording for each voice, in `audios`. */
  audio_en?: string | null
  audio_vi?: string | null
  audio_en_url?: string | null
  audio_vi_url?: string | null
  audios?: Audio[] | null
  translations?: StoredTranslations | null
  created_at?: string | null
  updated_at?: string | null
}
