import type { StoredTranslations } from '@/admin/kit/translations'
import type { Sentence } from '@/admin/records/sentence/types'
import type { TaskProgressType } from '@/records/taskTypes'

/** A step of a task. Which fields are used depends on `type`. */
export interface TaskProgress {
  id: number
  task_id: number
  type: TaskProgressType
  order: number
  is_active?: boolean | null
  name?: string | null
  description?: string | null
  translations?: StoredTranslations | null
  thumbnail?: string | null
  /** URL of the video. */
  src?: string | null
  sentence_id?: number | null
  sentence?: Sentence | null
  /** Accepted answers, separated by ";". */
  expected_response?: string | null
  suggest?: string | null
  /** Positions of the hidden words, starting at 0, separated by ",". */
  blank_order?: string | null
  /** Language in which the sentence is played: "en" or "vi". Empty for no sound. */
  sentence_play_audio?: string | null
  question_id?: number | string | null
  lesson?: { name: string } | null
  updated_at?: string | null
}
