import type { Tone } from '@/admin/kit/parts'

export interface WritingExercise {
  id: number
  title: string
  description?: string | null
  /** A value of `WRITING_EXERCISE_TYPES`. */
  type?: string | null
  order?: number | null
  level_id?: number | null
  level?: { name: string } | null
  lesson?: { code?: string | null; name: string } | null
  is_active?: boolean | null
  audio_type?: string | null
  duration_seconds?: number | null
}

export const WRITING_EXERCISE_TYPES: { value: string; label: string; tone: Tone }[] = [
  { value: 'listening_to_write', label: 'Nghe và viết lại', tone: 'blue' },
  { value: 'translation_writing', label: 'Dịch và viết lại', tone: 'green' },
]

export interface WritingSegment {
  id: number
  english_text: string
  vietnamese_text: string
  order?: number | null
  /** In seconds. */
  start_time?: number | null
  end_time?: number | null
  speaker?: string | null
}

export interface SentSegment {
  writing_id: string
  english_text: string
  vietnamese_text: string
  order?: number
}
