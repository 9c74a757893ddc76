import type { StoredTranslations } from '@/admin/kit/translations'
import type { Sentence } from '../sentence/types'

/** A role-play. The app speaks role A, and the learner speaks role B. */
export interface Conversation {
  id: number
  title: string
  description?: string | null
  role_a_name?: string | null
  role_b_name?: string | null
  order?: number | null
  is_active?: boolean | null
  /** Path of the stored file. */
  thumbnail?: string | null
  lesson_id?: number | null
  lesson?: { name: string } | null
  translations?: StoredTranslations | null
}

/** A line of a conversation. Learners see and hear the sentence that is linked to the line. */
export interface ConversationMessage {
  id: number
  role: 'a' | 'b'
  message?: string | null
  expected_response?: string | null
  sentence_id?: number | null
  sentence?: Sentence | null
  order?: number | null
  is_active?: boolean | null
  voice_id?: number | null
  /** Path of the stored file. */
  audio?: string | null
  translations?: StoredTranslations | null
}

export interface ConversationHint {
  id: number
  type: string
  content: string
  /** The line to which the hint belongs. Without an id, the hint belongs to the whole conversation. */
  conversation_message_id?: number | null
  order?: number | null
  is_active?: boolean | null
  /** Path of the stored file. */
  image?: string | null
}
