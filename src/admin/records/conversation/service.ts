import { postOnce } from '@/admin/kit/postOnce'
import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, getList, path, post, getRecord } from '@/api/request'
import type { Conversation, ConversationHint, ConversationMessage } from './types'

export const ADMIN_CONVERSATIONS_API = path`/admin/conversations`

interface ConversationQuery {
  search?: string
  lessonId?: number | null
  limit?: number
  page?: number
}

export const fetchAdminConversations = ({
  search = '',
  lessonId,
  limit = 10,
  page = 1,
}: ConversationQuery = {}) =>
  getList<Conversation>(ADMIN_CONVERSATIONS_API, 'Error fetching conversations:', {
    search,
    limit,
    page,
    lesson_id: lessonId || undefined,
  })

/** `load` lists the related records that the response should contain. */
export const fetchAdminConversation = (
  id: number | string,
  load = 'messages,messages.sentence,hints',
) =>
  getRecord<Conversation>(path`${ADMIN_CONVERSATIONS_API}/${id}`, 'Error fetching conversation:', {
    load,
  })

export const createAdminConversation = (form: FormData) =>
  post<Data<Conversation>>(ADMIN_CONVERSATIONS_API, 'Error creating conversation:', form)

export const updateAdminConversation = (id: number, form: FormData) =>
  post<Data<Conversation>>(
    path`${ADMIN_CONVERSATIONS_API}/${id}`,
    'Error updating conversation:',
    form,
  )

export const deleteAdminConversation = (id: number) =>
  del(path`${ADMIN_CONVERSATIONS_API}/${id}`, 'Error deleting conversation:')

export const importAdminConversations = (file: File) =>
  postOnce<{ imported_count?: number | null }>(
    path`${ADMIN_CONVERSATIONS_API}/import/json`,
    'Error importing conversations from JSON:',
    toFormData([['file', file]]),
  )

const getMessagesPath = (conversationId: string) =>
  path`${ADMIN_CONVERSATIONS_API}/${conversationId}/messages`

export const fetchAdminConversationMessages = (conversationId: string) =>
  getList<ConversationMessage>(
    getMessagesPath(conversationId),
    'Error fetching conversation messages:',
  )

export const createAdminConversationMessage = (conversationId: string, form: FormData) =>
  post<Data<ConversationMessage>>(
    getMessagesPath(conversationId),
    'Error creating conversation message:',
    form,
  )

export const updateAdminConversationMessage = (
  conversationId: string,
  id: number,
  form: FormData,
) =>
  post<Data<ConversationMessage>>(
    path`${getMessagesPath(conversationId)}/${id}`,
    'Error updating conversation message:',
    form,
  )

export const deleteAdminConversationMessage = (conversationId: string, id: number) =>
  del(path`${getMessagesPath(conversationId)}/${id}`, 'Error deleting conversation message:')

export const importAdminConversationMessages = (conversationId: string, file: File) =>
  postOnce(
    path`${getMessagesPath(conversationId)}/import/json`,
    'Error importing messages from JSON:',
    toFormData([['file', file]]),
  )

/** Generates recordings of all lines, with a separate voice for each role. */
export const generateAdminConversationAudio = (
  conversation_id: string,
  voices: { voice_a: string; voice_b: string },
) =>
  post(
    path`${ADMIN_CONVERSATIONS_API}/${conversation_id}/generate/audio-sentences`,
    'Error generating conversation audio:',
    { conversation_id, ...voices },
  )

const getHintsPath = (conversationId: string) =>
  path`${ADMIN_CONVERSATIONS_API}/${conversationId}/hints`

export const fetchAdminConversationHints = (conversationId: string) =>
  getList<ConversationHint>(getHintsPath(conversationId), 'Error fetching conversation hints:')

export const createAdminConversationHint = (conversationId: string, form: FormData) =>
  post<Data<ConversationHint>>(
    getHintsPath(conversationId),
    'Error creating conversation hint:',
    form,
  )

export const updateAdminConversationHint = (conversationId: string, id: number, form: FormData) =>
  post<Data<ConversationHint>>(
    path`${getHintsPath(conversationId)}/${id}`,
    'Error updating conversation hint:',
    form,
  )

export const deleteAdminConversationHint = (conversationId: string, id: number) =>
  del(path`${getHintsPath(conversationId)}/${id}`, 'Error deleting conversation hint:')
