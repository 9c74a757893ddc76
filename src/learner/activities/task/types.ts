import type { TaskProgressType } from '@/records/taskTypes'

export interface Task {
  id: number
  name: string
  /** The name in the learner's language. */
  translation?: { name?: string | null } | null
  lesson_id?: number | null
}

export interface Sentence {
  id: number
  name: string
  ipa?: string | null
  /** Stored paths of the English and the Vietnamese recording. */
  audio?: string | null
  audio_vn?: string | null
  translate_vn?: string | null
  translations?: { name?: string | null } | null
  is_favorite?: boolean | null
}

/** One step of a task. */
export interface TaskProgress {
  id?: number | null
  type: TaskProgressType
  name?: string | null
  description?: string | null
  translations?: { name?: string | null; description?: string | null } | null
  sentence?: Sentence | null
  /** Accepted answers, separated by ";". */
  expected_response?: string | null
  /** Indexes of the hidden words, such as "0,2". */
  blank_order?: string | null
  sentence_play_audio?: '' | 'en' | 'vi' | null
  completed?: boolean | null
}
