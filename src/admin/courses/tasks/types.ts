import type { StoredTranslations } from '@/admin/kit/translations'
import type { Sentence } from '@/admin/records/sentence/types'
import type { TaskProgressType } from '@/records/taskTypes'

/** One step of a task; its type says which fields count. */
export interface TaskProgress {
  id: number
  task_id: number
  type: TaskProgressType
  order: number
  is_active?: boolean | null
  name?: string | null
  description?: string | null
  translations?: StoredTranslations | null
  /** Stored path. */
  thumbnail?: string | null
  /** Address of a video. */
  src?: string | null
  sentence_id?: number | null
  sentence?: Sentence | null
  /** Accepted answers, separated by ";". */
  expected_response?: string | null
  suggest?: string | null
  /** Places of the hidden words, from 0, separated by ",". */
  blank_order?: string | null
  /** Which recording of the sentence plays: "en", "vi" or none. */
  sentence_play_audio?: string | null
  question_id?: number | string | null
  lesson?: { name: string } | null
  updated_at?: string | null
}
