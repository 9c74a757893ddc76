import type { StoredTranslations } from '@/admin/kit/translations'
import type { Sentence } from '../sentence/types'

/** A role-play between role A, which the app speaks, and role B, the learner's, as administrators see it. */
export interface Conversation {
  id: number
  title: string
  description?: string | null
  role_a_name?: string | null
  role_b_name?: string | null
  order?: number | null
  is_active?: boolean | null
  /** Stored path. */
  thumbnail?: string | null
  lesson_id?: number | null
  lesson?: { name: string } | null
  translations?: StoredTranslations | null
}

/** A line of a conversation. Learners read and hear it through its sentence. */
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
  /** Stored path. */
  audio?: string | null
  translations?: StoredTranslations | null
}

export interface ConversationHint {
  id: number
  type: string
  content: string
  /** The line that it helps with; none for the whole conversation. */
  conversation_message_id?: number | null
  order?: number | null
  is_active?: boolean | null
  /** Stored path. */
  image?: string | null
}
