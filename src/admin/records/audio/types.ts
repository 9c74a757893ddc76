import { toArray } from '@/api/responses'

/** One recording of a record's text, by one voice. */
export interface Audio {
  id: number
  audioable_type: string
  audioable_id: number
  voice_id?: number | null
  /** Stored path of the file. */
  audio_url: string
  /** Its full address, as the server builds it. */
  full_url?: string | null
  is_default?: boolean | null
}

/**
 * The stored path of what a record's list plays: its own recording from before there was one for each voice, or
 * else the default one of those.
 */
export function recordingOf(own: string | null | undefined, audios: Audio[] | null | undefined) {
  const all = toArray(audios)
  return own || (all.find(({ is_default }) => is_default) ?? all[0])?.audio_url
}

export const AUDIO_OWNER_TYPES = [
  { value: String.raw`App\Models\Story`, label: 'Câu chuyện' },
  { value: String.raw`App\Models\Sentence`, label: 'Câu ví dụ' },
  { value: String.raw`App\Models\Vocabulary`, label: 'Từ vựng' },
  { value: String.raw`App\Models\Conversation`, label: 'Hội thoại' },
  { value: String.raw`App\Models\Lesson`, label: 'Bài học' },
]

export const audioOwnerLabel = (type: string) =>
  AUDIO_OWNER_TYPES.find(({ value }) => value === type)?.label ?? type

/** What the library's form edits and the server takes. */
export interface AudioFormRecord {
  audioable_type: string
  audioable_id: string
  voice_id: string
  /** A newly chosen file. */
  audio_file?: File | null
  is_default: boolean
}

export interface AudioStatistics {
  total?: number | null
  default_count?: number | null
  by_voice?: Record<string, number> | null
  by_audioable_type?: Record<string, number> | null
}
