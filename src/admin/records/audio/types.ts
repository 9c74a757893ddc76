import { toArray } from '@/api/responses'

/** The text of a record, such as a word or a sentence, spoken by one voice. */
export interface Audio {
  id: number
  audioable_type: string
  audioable_id: number
  voice_id?: number | null
  /** Path of the stored file. */
  audio_url: string
  /** Complete URL of the file. */
  full_url?: string | null
  is_default?: boolean | null
}

/**
 * Returns the path of the recording to play. Older records have a single recording, `ownRecording`.
 * Newer records have one for each voice in `audios`, and the default one is played.
 */
export function findRecordingPath(
  ownRecording: string | null | undefined,
  audios: Audio[] | null | undefined,
) {
  const recordings = toArray(audios)
  return (
    ownRecording || (recordings.find(({ is_default }) => is_default) ?? recordings[0])?.audio_url
  )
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

/** The values of the audio library's form, as the server expects them. */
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
