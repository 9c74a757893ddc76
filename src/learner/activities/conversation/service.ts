import type { Data } from '@/api/responses'
import { get, path } from '@/api/request'

export const CONVERSATIONS_API = path`/conversations`

export interface ConversationMessage {
  id: number
  role: 'a' | 'b'
  order: number
  message: string
  sentence?: {
    name?: string | null
    /** Stored path of the sentence's recording. */
    audio?: string | null
    ipa?: string | null
    translations?: { name?: string | null } | null
    translate_vn?: string | null
  } | null
}

export interface Conversation {
  id: number
  title: string
  description?: string | null
  /** Texts in the learner's language. */
  translations?: {
    title?: string | null
    description?: string | null
    role_a_name?: string | null
    role_b_name?: string | null
  } | null
  role_a_name?: string | null
  role_b_name?: string | null
  lesson_id?: number | null
  messages?: ConversationMessage[] | null
}

/** `load` lists the related records that the response should include. */
export const fetchConversation = (id: string, load = 'messages,messages.sentence,hints') =>
  get<Partial<Data<Conversation | null>>>(
    path`${CONVERSATIONS_API}/${id}`,
    'Error fetching conversation:',
    { load },
  )

export const getLineText = ({ sentence, message }: ConversationMessage) =>
  sentence?.name || message || ''

/** Returns the names of both roles, translated to the learner's language if the server has a translation. */
export const getRoleNames = ({ translations, role_a_name, role_b_name }: Conversation) => ({
  a: translations?.role_a_name || role_a_name,
  b: translations?.role_b_name || role_b_name,
})
