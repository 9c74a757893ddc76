import type { User } from '../accounts/records'
import { createTopicFilter } from '../courses/lessonContent'
import { type Feature, readBody, readRequiredTexts, signedInUser, rowFromPath } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { addResource } from '../resource'
import { getRecordingPath, topics } from '../seed/curriculum'
import pronunciations from '../seed/pronunciations.json'
import { readSpreadsheet } from '../spreadsheets'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'
import { addFavoriteEndpoints, isFavorite } from './favorites'
import { sampleRecording, markAsGenerated } from './generated'
import { listAudios, replaceAudios, toAudioResponse, findAudioUrl } from './recordings'

export interface Sentence extends Row {
  topic_id: number | null
  /** A code from "A1" to "C2". */
  level: string | null
  name: string
  ipa: string
  translate_vn: string
  image: string | null
  audio: string | null
  audio_vn: string | null
  is_active: boolean
  translations: Translations<{ name: string }>
  created_at: string
}

export const sentences = (store: Store): Table<Sentence> => store.table('sentences')

/** Returns a sentence with the recording, translation and favorite mark for this learner. */
export function sentenceForLearner(store: Store, id: number, user: User) {
  const sentence = sentences(store).get(id)
  if (!sentence) return null
  const translations = translationFor(user, sentence.translations)
  return {
    ...sentence,
    audio: findAudioUrl(store, 'Sentence', sentence),
    translations,
    is_favorite: isFavorite(store, 'sentence', user, id),
  }
}

const newSentence = (fields: Partial<Sentence> & Pick<Sentence, 'name'>) => {
  const { translate_vn } = fields
  return {
    topic_id: null,
    level: null,
    ipa: '',
    translate_vn: '',
    image: null,
    audio: null,
    audio_vn: null,
    is_active: true,
    translations: translate_vn ? { vi: { name: translate_vn } } : {},
    created_at: new Date().toISOString(),
    ...fields,
  }
}

/**
 * Returns the stored sentence with this text, ignoring capitals and accents, or adds a new one. A stored sentence without
 * a Vietnamese text gets the given one.
 */
export function findOrAddSentence(
  store: Store,
  fields: Partial<Sentence> & Pick<Sentence, 'name'>,
) {
  const searchText = normalizeText(fields.name)
  const existing = sentences(store).find(({ name }) => normalizeText(name) === searchText)
  if (!existing) return sentences(store).insert(newSentence(fields))
  const { translate_vn } = fields
  if (!translate_vn || existing.translate_vn) return existing
  const translations = { ...existing.translations, vi: { name: translate_vn } }
  return sentences(store).update(existing.id, { translate_vn, translations })!
}

const displayFilters: Record<string, (sentence: Sentence, store: Store) => boolean> = {
  no_audio: (sentence, store) => !findAudioUrl(store, 'Sentence', sentence),
  no_ipa: ({ ipa }) => !ipa,
  no_translation: ({ translate_vn }) => !translate_vn,
  no_topic: ({ topic_id }) => !topic_id,
  no_level: ({ level }) => !level,
  is_active: ({ is_active }) => is_active,
  not_active: ({ is_active }) => !is_active,
}

const listRules = (store: Store): ListRules<Sentence> => ({
  search: ['name', 'translate_vn'],
  filters: ['level'],
  where: (sentence, { topic, display_option = '' }) =>
    (!topic || createTopicFilter(store, 'sentence', Number(topic))(sentence)) &&
    (displayFilters[display_option]?.(sentence, store) ?? true),
})

export const sentenceBank: Feature = {
  name: 'sentences',

  seed(store) {
    for (const [i, topic] of topics.entries()) {
      for (const [j, [name, vi]] of topic.sentences.entries()) {
        sentences(store).insert(
          newSentence({
            topic_id: i + 1,
            level: i < 4 ? 'A1' : 'A2',
            name,
            ipa: `/${pronunciations[i]![j]}/`,
            translate_vn: vi,
            audio: getRecordingPath('sentence', sentences(store).all().length + 1),
          }),
        )
      }
    }
  },

  routes({ admin, learner }, store) {
    const table = sentences(store)
    const saveRecordings = replaceAudios(store, 'Sentence')

    admin.post('/sentences/:id{[0-9]+}/text-to-speech', async (c) => {
      const { language } = readRequiredTexts(await readBody(c), 'language')
      const { id } = rowFromPath(c, table)
      table.update(id, { [language === 'vn' ? 'audio_vn' : 'audio']: sampleRecording(id) })
      return c.json({ success: true })
    })
    admin.post('/sentences/generate/all-sentences', (c) => {
      for (const sentence of table.all()) {
        const { id, audio_vn } = sentence
        const recording = sampleRecording(id)
        if (!findAudioUrl(store, 'Sentence', sentence)) table.update(id, { audio: recording })
        if (!audio_vn) table.update(id, { audio_vn: recording })
      }
      return c.json({ success: true })
    })
    admin.post('/sentences/import/excel', async (c) => {
      const rows = await readSpreadsheet((await readBody(c)).file, 'name')
      for (const { name, ipa, translate_vn } of rows) {
        table.insert(newSentence({ name: name!, ipa, translate_vn }))
      }
      return c.json({ success: true, count: rows.length })
    })
    admin.post('/:provider{chatgpt|gemini}/generate-sentences', async (c) => {
      const body = await readBody(c)
      const { topic, level } = readRequiredTexts(body, 'topic', 'level')
      const newSentences = Array.from({ length: Math.min(Number(body.count), 50) }, (_, i) =>
        table.insert(
          newSentence({
            level,
            name: markAsGenerated(`${topic} ${i + 1}`),
            translate_vn: markAsGenerated(`${topic} ${i + 1}`),
          }),
        ),
      )
      return c.json({ success: true, sentences: newSentences })
    })
    addResource(admin, '/sentences', table, {
      ...listRules(store),
      required: ['name'],
      switches: ['is_active'],
      json: ['translations'],
      lists: ['audios'],
      saveSeparately: { audios: saveRecordings },
      defaults: () => newSentence({ name: '' }),
      deriveFields: ({ translations, translate_vn }) => ({
        translate_vn: translations?.vi?.name ?? translate_vn,
      }),
      toResponse: (sentence, c) => ({
        ...sentence,
        audios: listAudios(store, 'Sentence', sentence.id).map((audio) =>
          toAudioResponse(c, audio),
        ),
      }),
      beforeDelete: (sentence) => saveRecordings(sentence, []),
    })

    learner.get('/sentences', (c) => {
      const activeSentences = table.filter((sentence) => sentence.is_active)
      const { data, meta } = paginateRows(c, activeSentences, listRules(store))
      return c.json({
        data: data.map(({ id }) => sentenceForLearner(store, id, signedInUser(c))),
        meta,
      })
    })
    addFavoriteEndpoints(learner, store, {
      kind: 'sentence',
      table,
      path: '/favorite-sentences',
      search: ['name', 'translate_vn'],
      toResponse: (id, user) => sentenceForLearner(store, id, user),
    })
  },
}
