/*
 * Adds the endpoints with which administrators import, generate and edit conversations. Imported
 * and generated messages refer to a sentence in the shared list: an import reuses or adds one
 * through `findOrAddSentence`, and generation picks from the existing ones. `addLine` then stores
 * the message for that sentence. The imports parse and check the whole upload before the first row
 * is written. Plain listing and editing is left to `addResource`, with `toResponse` functions that
 * add the lesson, sentences and recordings.
 */
import { findLessonIdOf, matchesLesson } from '../courses/lessonContent'
import { courseTables } from '../courses/courses'
import { type Feature, readBody, readRequiredTexts, rowFromPath } from '../http'
import {
  type Entry,
  entryList,
  invalidEntry,
  optionalBoolean,
  optionalEntry,
  optionalNumber,
  optionalText,
  requiredText,
} from '../importedEntries'
import { sampleRecording, markAsGenerated } from '../language/generated'
import { findAudioUrl } from '../language/recordings'
import { type Sentence, findOrAddSentence, sentences } from '../language/sentences'
import { sortByOrder } from '../lists'
import { lastOrder, storeOrders } from '../order'
import { addResource } from '../resource'
import { readJsonArray } from '../spreadsheets'
import type { Row, Store, Table } from '../store'
import type { Translations } from '../translations'
import {
  type ConversationMessage,
  conversationMessages,
  conversations,
  newConversation,
  newConversationMessage,
} from './conversations'

/**
 * `conversation_message_id` ties the hint to one message. With null it belongs to the conversation
 * as a whole.
 */
interface ConversationHint extends Row {
  conversation_id: number
  type: string
  content: string
  conversation_message_id: number | null
  order: number
  is_active: boolean
  image: string | null
}

const conversationHints = (store: Store): Table<ConversationHint> =>
  store.table('conversation_hints')

/** A conversation in an import file. */
const conversationFields = {
  title: requiredText,
  description: optionalText,
  lesson_id: optionalNumber,
  is_active: optionalBoolean,
  thumbnail: optionalText,
  messages: entryList({
    content: optionalText,
    speaker: optionalText,
    order: optionalNumber,
    sentence: optionalEntry({
      english: optionalText,
      vietnamese: optionalText,
      pronunciation: optionalText,
    }),
  }),
  // Messages in the file have no ids, so `message_id` is the `order` of a message.
  hints: entryList({ content: optionalText, message_id: optionalNumber }),
}
type ImportedConversation = Entry<typeof conversationFields>

/** A message in a file that adds messages to one conversation. */
const lineFields = {
  role: optionalText,
  message: requiredText,
  ipa: optionalText,
  order: optionalNumber,
}

/**
 * Conversations have two roles. Only "b" or "B" gives `b`; a missing or other role gives `a`.
 */
const parseRole = (sent?: string) => (sent?.toLowerCase() === 'b' ? 'b' : 'a')

/** Reads the translations of an imported message, without empty ones. */
function readTranslations(message: object): Translations<{ name: string }> {
  // `lineFields` doesn't list the translations, so their shape is checked here. A language whose
  // name is empty or isn't text is dropped.
  const { translations } = message as { translations?: Translations<{ name?: unknown }> | null }
  return Object.fromEntries(
    Object.entries(translations ?? {}).flatMap(([language, sent]) =>
      typeof sent?.name === 'string' && sent.name ? [[language, { name: sent.name }]] : [],
    ),
  )
}

function addLine(store: Store, sentence: Sentence, fields: Partial<ConversationMessage>) {
  const { id: sentence_id, name: message, translations } = sentence
  // `fields` can replace the text and translations of the sentence. `sentence_id` comes last, so
  // the message stays tied to the sentence passed in.
  return conversationMessages(store).insert(
    newConversationMessage({ message, translations, ...fields, sentence_id }),
  )
}

function addLines(
  store: Store,
  conversation_id: number,
  messages: ImportedConversation['messages'],
) {
  return messages.map(({ content, speaker, order, sentence }, i) => {
    // `||` also skips an empty text. If both texts are given, the sentence takes `english` while
    // the message shows `content`.
    const english = (sentence?.english || content)! // the import checks that one of them exists
    const { pronunciation: ipa = '', vietnamese: translate_vn = '' } = sentence ?? {}
    return addLine(store, findOrAddSentence(store, { name: english, ipa, translate_vn }), {
      conversation_id,
      message: content || english,
      role: parseRole(speaker),
      order: order ?? i + 1,
    })
  })
}

function addConversation(store: Store, imported: ImportedConversation) {
  const { title, description = '', lesson_id = null, is_active = true, thumbnail = null } = imported
  const { id: conversation_id } = conversations(store).insert(
    newConversation({ title, description, lesson_id, is_active, thumbnail }),
  )
  // The lines come first because hints need their ids.
  const lines = addLines(store, conversation_id, imported.messages)
  for (const [i, hint] of imported.hints.entries()) {
    const { content = '', message_id: lineOrder } = hint
    // A hint with `message_id` 2 goes to the line with order 2, or to the first such line if there
    // are several. This relies on the orders from the file, so it has to happen before
    // `storeOrders`.
    const line = lines.find(({ order }) => order === lineOrder)
    conversationHints(store).insert({
      conversation_id,
      type: 'text',
      content,
      conversation_message_id: line?.id ?? null,
      order: i + 1,
      is_active: true,
      image: null,
    })
  }
  // The file can give two lines the same order. Learners would see only one of them.
  storeOrders(conversationMessages(store), lines)
}

/** Endpoints for administrators to edit, import and generate conversations. */
export const adminConversations: Feature = {
  name: 'admin-conversations',

  routes({ admin }, store) {
    const table = conversations(store)
    const lines = conversationMessages(store)
    const hints = conversationHints(store)
    const withSentence = (line: ConversationMessage) => {
      // A line may have no sentence. It then looks up id 0, and the response contains null.
      const sentence = sentences(store).get(line.sentence_id ?? 0)
      return {
        ...line,
        sentence: sentence
          ? { ...sentence, audio: findAudioUrl(store, 'Sentence', sentence) }
          : null,
      }
    }

    admin.post('/conversations/import/json', async (c) => {
      const sent = await readJsonArray((await readBody(c)).file, conversationFields)
      for (const [i, { messages }] of sent.entries()) {
        // Each text is optional by itself, so the field rules can't require one of the two. The
        // check covers all conversations before any is added, so a refused file leaves nothing
        // behind. Positions in the error count from 1.
        const j = messages.findIndex(({ content, sentence }) => !content && !sentence?.english)
        if (j >= 0) throw invalidEntry(`Mục ${i + 1}, messages ${j + 1}, content`)
      }
      for (const conversation of sent) addConversation(store, conversation)
      return c.json({ imported_count: sent.length })
    })

    admin.post('/conversations/:id{[0-9]+}/messages/import/json', async (c) => {
      const { id: conversation_id } = rowFromPath(c, table)
      const sent = await readJsonArray((await readBody(c)).file, lineFields)
      // Add the lines after the last line of the conversation, in the order that the file gives them.
      const existingLines = lines.filter((line) => line.conversation_id === conversation_id)
      const firstOrder = lastOrder(existingLines) + 1
      // Only the sequence of the sent orders matters, not their values: after a last order of 5,
      // lines sent with 10 and 20 get 6 and 7.
      for (const [i, { role, message, ipa = '', ...more }] of sortByOrder(sent).entries()) {
        const translations = readTranslations(more)
        const translate_vn = translations.vi?.name ?? ''
        const sentence = findOrAddSentence(store, {
          name: message,
          ipa,
          translate_vn,
          translations,
        })
        // The message gets the translations from the file, and not those of a sentence that
        // already existed.
        addLine(store, sentence, {
          conversation_id,
          message,
          role: parseRole(role),
          order: firstOrder + i,
          translations,
        })
      }
      return c.json({ imported_count: sent.length })
    })

    admin.post('/conversations/:id{[0-9]+}/generate/audio-sentences', async (c) => {
      readRequiredTexts(await readBody(c), 'voice_a', 'voice_b')
      const { id } = rowFromPath(c, table)
      for (const line of lines.filter(({ conversation_id }) => conversation_id === id)) {
        const sentence = sentences(store).get(line.sentence_id ?? 0)
        // Prefers the recording of the sentence. The sample is used only if there is none.
        const audio =
          (sentence && findAudioUrl(store, 'Sentence', sentence)) ?? sampleRecording(line.id)
        lines.update(line.id, { audio })
        // A sentence without a recording gets this one too; an existing recording is left as it
        // is.
        if (sentence && !findAudioUrl(store, 'Sentence', sentence)) {
          sentences(store).update(sentence.id, { audio })
        }
      }
      return c.json({ success: true })
    })

    admin.post('/:provider{chatgpt|gemini}/generate-conversations', async (c) => {
      const body = await readBody(c)
      const { topic, level } = readRequiredTexts(body, 'topic', 'level')
      // Sentences of the requested level come first. The sort is stable, so the order within both
      // groups stays the same, and other levels fill up the rest if there are too few.
      const sortedSentences = sentences(store)
        .all()
        .toSorted((a, b) => Number(b.level === level) - Number(a.level === level))
      const linesPerConversation = 4
      // Creates at most 20 conversations. If `count` isn't a number, the length is NaN, which
      // `Array.from` treats as 0.
      const newConversations = Array.from({ length: Math.min(Number(body.count), 20) }, (_, i) => {
        const conversation = table.insert(
          newConversation({ title: markAsGenerated(`${topic} ${i + 1}`) }),
        )
        for (let j = 0; j < linesPerConversation; j += 1) {
          // Each conversation continues where the previous one stopped and wraps around: with 10
          // sentences, the third takes those at 8, 9, 0 and 1.
          const sentence = sortedSentences[(i * linesPerConversation + j) % sortedSentences.length]
          // Without any sentences the index is NaN, so the conversation stays without messages.
          if (!sentence) break
          addLine(store, sentence, {
            conversation_id: conversation.id,
            role: j % 2 ? 'b' : 'a',
            order: j + 1,
          })
        }
        return conversation
      })
      return c.json({ success: true, conversations: newConversations })
    })

    addResource(admin, '/conversations', table, {
      newestFirst: true,
      search: ['title', 'description'],
      where: (conversation, { lesson_id }) =>
        matchesLesson(store, 'conversation', conversation, lesson_id),
      required: ['title'],
      numbers: ['lesson_id', 'order'],
      switches: ['is_active'],
      json: ['translations'],
      defaults: () => newConversation({}),
      toResponse(conversation, c) {
        const lesson_id = findLessonIdOf(store, 'conversation', conversation)
        // Messages and hints are sent only on request, as in `?load=messages,hints`. Spreading
        // `false` below adds no field.
        const load = c.req.query('load')?.split(',') ?? []
        const isInConversation = (row: { conversation_id: number }) =>
          row.conversation_id === conversation.id
        return {
          ...conversation,
          lesson_id,
          lesson: courseTables(store).lessons.get(lesson_id ?? 0) ?? null,
          ...(load.includes('messages') && {
            messages: sortByOrder(lines.filter(isInConversation)).map(withSentence),
          }),
          ...(load.includes('hints') && { hints: sortByOrder(hints.filter(isInConversation)) }),
        }
      },
    })
    // A message is returned with its sentence, in the same form as in the `messages` of a
    // conversation above.
    addResource(admin, '/conversations/:parent/messages', lines, {
      parent: { table, key: 'conversation_id' },
      hasOrderField: true,
      numbers: ['sentence_id', 'voice_id'],
      switches: ['is_active'],
      json: ['translations'],
      defaults: () => newConversationMessage({}),
      toResponse: withSentence,
    })
    addResource(admin, '/conversations/:parent/hints', hints, {
      parent: { table, key: 'conversation_id' },
      hasOrderField: true,
      required: ['type', 'content'],
      numbers: ['conversation_message_id'],
      switches: ['is_active'],
      // A new hint isn't tied to a message unless the request sends `conversation_message_id`.
      defaults: () => ({ conversation_message_id: null, is_active: true, image: null }),
    })
  },
}
