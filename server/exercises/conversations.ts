/*
 * Stores role-play conversations with their lines, fills them with initial data and serves one
 * conversation at a time to learners. Lines are separate rows joined to a conversation by
 * `conversation_id` and sorted by `order` when read. The `new...` functions supply defaults, so
 * callers pass just the fields that differ. The seed builds the conversations from the curriculum
 * topics and the sentences already in the store.
 */
import { findLessonIdForLearner } from '../courses/courses'
import { type Feature, activeRowFromPath, signedInUser } from '../http'
import { sentences, sentenceForLearner } from '../language/sentences'
import { sortByOrder } from '../lists'
import { topics } from '../seed/curriculum'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

/**
 * Texts that can be translated. Only the title is required, so a translation may leave out the
 * description and role names.
 */
interface Texts {
  title: string
  description?: string
  role_a_name?: string
  role_b_name?: string
}

export interface Conversation extends Row {
  title: string
  description: string
  role_a_name: string
  role_b_name: string
  /** If null, the conversation belongs to the lesson whose `content_id` refers to it. */
  lesson_id: number | null
  thumbnail: string | null
  /**
   * Seeded conversations count from 1, while `newConversation` uses 0 unless told otherwise.
   */
  order: number
  is_active: boolean
  translations: Translations<Texts>
  created_at: string
}

/** A line of a conversation. Learners see the text and hear the recording of the line's sentence. */
export interface ConversationMessage extends Row {
  conversation_id: number
  role: 'a' | 'b'
  message: string
  expected_response: string
  /**
   * If null, the line has just its own `message`, and the learner route returns null as its
   * sentence.
   */
  sentence_id: number | null
  order: number
  is_active: boolean
  voice_id: number | null
  audio: string | null
  translations: Translations<{ name: string }>
}

export const conversations = (store: Store): Table<Conversation> => store.table('conversations')
export const conversationMessages = (store: Store): Table<ConversationMessage> =>
  store.table('conversation_messages')

/**
 * The given fields are spread last and replace the defaults. A field passed explicitly as
 * undefined also replaces its default, so leave it out instead.
 */
export const newConversation = (fields: Partial<Conversation>) => ({
  title: '',
  description: '',
  role_a_name: 'App',
  role_b_name: 'User',
  lesson_id: null,
  thumbnail: null,
  order: 0,
  is_active: true,
  translations: {},
  created_at: new Date().toISOString(),
  ...fields,
})

/**
 * The default `conversation_id` of 0 is a placeholder: callers must pass the real id, or the line
 * will not appear in its conversation.
 */
export const newConversationMessage = (fields: Partial<ConversationMessage>) => ({
  conversation_id: 0,
  role: 'a' as const,
  message: '',
  expected_response: '',
  sentence_id: null,
  order: 0,
  is_active: true,
  voice_id: null,
  audio: null,
  translations: {},
  ...fields,
})

export const rolePlays: Feature = {
  name: 'conversations',

  // Needs the sentences to be in the store already. Without them the conversations are created
  // with no lines.
  seed(store) {
    for (const [i, topic] of topics.entries()) {
      // The id is set by hand to the topic's position: the third topic (i = 2) gives conversation
      // 3, which takes the sentences with `topic_id` 3.
      const conversation = conversations(store).insert({
        ...newConversation({ title: topic.name, role_a_name: 'Anna', role_b_name: 'Minh' }),
        id: i + 1,
        order: i + 1,
        translations: { vi: { title: topic.vi } },
      })
      const topicSentences = sentences(store).filter((sentence) => sentence.topic_id === i + 1)
      // The roles alternate, starting with "a": the sentences at j = 0, 1, 2 are spoken by a, b, a
      // and get the orders 1, 2, 3.
      for (const [j, sentence] of topicSentences.entries()) {
        conversationMessages(store).insert(
          newConversationMessage({
            conversation_id: conversation.id,
            role: j % 2 ? 'b' : 'a',
            message: sentence.name,
            sentence_id: sentence.id,
            order: j + 1,
            translations: { vi: { name: sentence.translate_vn } },
          }),
        )
      }
    }
  },

  routes({ learner }, store) {
    learner.get('/conversations/:id', (c) => {
      const conversation = activeRowFromPath(c, conversations(store))
      const user = signedInUser(c)
      // Sentences are loaded on request, when the `load` parameter contains "messages.sentence".
      // Otherwise each line still has a `sentence` field, set to null.
      const withSentences = c.req.query('load')?.includes('messages.sentence')
      // Inactive lines are left out here, separately from the check on the conversation itself.
      const lines = conversationMessages(store).filter(
        (line) => line.conversation_id === conversation.id && line.is_active,
      )
      // The fields after the spread replace the stored ones: the learner gets the translation
      // chosen for them instead of the whole set, and a lesson id worked out for them.
      const data = {
        ...conversation,
        translations: translationFor(user, conversation.translations),
        lesson_id: findLessonIdForLearner(store, user, 'conversation', conversation),
        messages: sortByOrder(lines).map((line) => ({
          ...line,
          sentence:
            withSentences && line.sentence_id
              ? sentenceForLearner(store, line.sentence_id, user)
              : null,
        })),
      }
      return c.json({ data })
    })
  },
}
