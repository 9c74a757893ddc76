/*
 * Keeps the dictionary of words and serves it to learners and administrators. Rows are built by
 * `newVocabulary`, whether they come from the seed, the administrators' form or
 * `findOrAddVocabulary`. Learners receive them through `vocabularyForLearner`, which adds the
 * level, categories, recording, translation and favorite mark. The Vietnamese texts are stored
 * twice, in the `_vn` fields and in `translations.vi`, and code that writes one must also write
 * the other.
 */
import type { User } from '../accounts/records'
import { levels } from '../accounts/learnerProfile'
import type { Feature } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { addResource } from '../resource'
import { getRecordingPath, topics } from '../seed/curriculum'
import { idioms, soundWords, spokenSoundCount } from '../seed/sounds'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'
import { addFavoriteEndpoints, isFavorite } from './favorites'
import { listAudios, replaceAudios, toAudioResponse, findAudioUrl } from './recordings'

export interface VocabularyCategory extends Row {
  name: string
  slug: string
  description: string
  image: string | null
  order: number
  is_active: boolean
  translations: Translations<{ name: string; description?: string }>
}

export const vocabularyCategories = (store: Store): Table<VocabularyCategory> =>
  store.table('vocabulary_categories')

export interface Vocabulary extends Row {
  topic_id: number | null
  level_id: number | null
  /** The ids of the categories. Some may have been deleted. */
  categories: number[]
  word: string
  word_vn: string
  word_type: string
  ipa: string
  definition: string
  definition_vn: string
  example: string
  example_vn: string
  image: string | null
  audio: string | null
  definition_audio?: string | null
  example_audio?: string | null
  /**
   * The entry `vi` repeats `word_vn`, `definition_vn` and `example_vn`. Searches and filters read
   * the flat fields, while the administrators' form edits this one.
   */
  translations: Translations<{ word?: string; definition?: string; example?: string }>
}

export const vocabularies = (store: Store): Table<Vocabulary> => store.table('vocabularies')

/** Finds a level by its code or its name, such as "A1" or "beginner". */
export const findLevel = (store: Store, text: unknown) =>
  levels(store).find(({ code, name }) =>
    [code, name].map(normalizeText).includes(normalizeText(text)),
  )

/**
 * Fills in the fields that the caller leaves out. The Vietnamese texts are copied into
 * `translations`, so `word_vn: 'mưa'` also gives `translations.vi.word` the value "mưa". The given
 * fields come last and win, so a caller who passes `translations` replaces that copy.
 */
export const newVocabulary = (fields: Partial<Vocabulary>) => ({
  topic_id: null,
  level_id: null,
  categories: [],
  word: '',
  word_vn: '',
  word_type: '',
  ipa: '',
  definition: '',
  definition_vn: '',
  example: '',
  example_vn: '',
  image: null,
  audio: null,
  translations: {
    vi: {
      word: fields.word_vn,
      definition: fields.definition_vn,
      example: fields.example_vn,
    },
  },
  ...fields,
})

/** Replaces the ids of the level and the categories by the records themselves. */
const withLevelAndCategories = (store: Store, word: Vocabulary) => ({
  ...word,
  level: levels(store).get(word.level_id ?? 0) ?? null,
  categories: (word.categories ?? []).flatMap((id) => vocabularyCategories(store).get(id) ?? []),
})

/** Returns a word with its recording, and with the translation and favorite mark for a signed-in user. */
export function vocabularyForLearner(store: Store, id: number, user?: User) {
  const word = vocabularies(store).get(id)
  if (!word) return null
  // A visitor has no language or favorites of their own, so the translation is null and the mark
  // is false.
  const translations = user ? translationFor(user, word.translations) : null
  const is_favorite = user ? isFavorite(store, 'vocabulary', user, id) : false
  const audio = findAudioUrl(store, 'Vocabulary', word)
  return { ...withLevelAndCategories(store, word), audio, translations, is_favorite }
}

/**
 * Tests for the `display_option` of the administrators' list, most of which find words that still
 * lack something. An empty or unknown option has no entry here and filters nothing out.
 */
const displayFilters: Record<string, (word: Vocabulary, store: Store) => boolean> = {
  no_audio: (word, store) => !findAudioUrl(store, 'Vocabulary', word),
  no_definition: ({ definition }) => !definition,
  no_example: ({ example }) => !example,
  no_ipa: ({ ipa }) => !ipa,
  no_image: ({ image }) => !image,
  // Looks the categories up instead of counting the ids, so a word whose categories have all been
  // deleted is found too.
  no_category: (word, store) => !withLevelAndCategories(store, word).categories.length,
  no_level: ({ level_id }) => !level_id,
  // Words are always active.
  not_active: () => false,
}

/**
 * Shared by the administrators' list and the spreadsheet export, so that both select words in the
 * same way. A change here affects both.
 */
export const vocabularyListRules = (store: Store): ListRules<Vocabulary> => ({
  perPage: 15,
  newestFirst: true,
  search: ['word', 'word_vn', 'definition'],
  searchParameter: 'keywords',
  filters: ['word_type', ['level_id', 'level']],
  // All conditions must hold together. The category arrives as text and is converted, because the
  // stored ids are numbers: "3" matches a word with the categories [1, 3].
  where: (row, { word, word_vn, category_id, display_option = '' }) =>
    normalizeText(row.word).includes(normalizeText(word)) &&
    normalizeText(row.word_vn).includes(normalizeText(word_vn)) &&
    (!category_id || (row.categories ?? []).includes(Number(category_id))) &&
    (displayFilters[display_option]?.(row, store) ?? true),
})

// A URL can contain "thank-you" for "thank you".
const normalizeSpelling = (word: string) => word.toLowerCase().replaceAll('-', ' ')

/**
 * Normalizes both sides, so "Thank-You" finds "thank you", and a word stored with a hyphen is also
 * found without it.
 */
function findVocabulary(store: Store, word: string) {
  const spelling = normalizeSpelling(word)
  return vocabularies(store).find((row) => normalizeSpelling(row.word) === spelling)
}

/** Returns the stored word, or adds a new one. A stored word without a Vietnamese meaning gets the given one. */
export function findOrAddVocabulary(store: Store, word: string, fields: Partial<Vocabulary>) {
  // The comparison ignores case and hyphens, so a different spelling doesn't create a second row.
  const existing = findVocabulary(store, word)
  if (!existing) return vocabularies(store).insert(newVocabulary({ ...fields, word }))
  const { word_vn } = fields
  // A stored meaning is never overwritten, and the other given fields are ignored for a word that
  // exists.
  if (!word_vn || existing.word_vn) return existing
  // Writes the meaning to both places, and keeps the other languages and the Vietnamese definition
  // and example.
  const translations = {
    ...existing.translations,
    vi: { ...existing.translations.vi, word: word_vn },
  }
  return vocabularies(store).update(existing.id, { word_vn, translations })!
}

/** No drawing shows clearly what these words mean. */
const wordsWithoutPicture = ['live', 'included']

export const vocabulary: Feature = {
  name: 'vocabulary',

  // Inserts the words of the topics first, then the sound words and the idioms. The order matters,
  // because the recordings of topic words are numbered by the count of stored rows: with 12 words
  // in the table, the next one gets recording 13.
  seed(store) {
    const insert = (fields: Partial<Vocabulary>) =>
      vocabularies(store).insert(newVocabulary(fields))
    for (const [i, topic] of topics.entries()) {
      for (const { word, ipa, type, vi } of topic.words) {
        // Takes the first sentence of the topic that contains the word. Only the sentence is
        // lowercased, so the word must be in lower case to match. Without a match, both texts end
        // up empty.
        const [example, example_vn] =
          topic.sentences.find(([text]) => text.toLowerCase().includes(word)) ?? []
        insert({
          topic_id: i + 1,
          level_id: i < 4 ? 1 : 2,
          categories: [i + 1],
          word,
          word_vn: vi,
          word_type: type,
          ipa,
          example: example ?? '',
          example_vn: example_vn ?? '',
          image: wordsWithoutPicture.includes(word)
            ? null
            : `images/word-${word.replaceAll(' ', '-')}.webp`,
          audio: getRecordingPath('word', vocabularies(store).all().length + 1),
        })
      }
    }
    for (const [i, [word, ipa, word_type, word_vn]] of soundWords.entries()) {
      // Only the first `spokenSoundCount` words have a recording. The numbering starts at 1 again
      // for this kind.
      const audio = i < spokenSoundCount ? getRecordingPath('sound', i + 1) : null
      insert({ word, word_vn, word_type, ipa, audio })
    }
    // Idioms belong to no topic. They share the category whose id follows those of the topics.
    for (const [i, { idiom, ipa = '', vi, example = [], picture, isSpoken }] of idioms.entries()) {
      insert({
        word: idiom,
        word_vn: vi,
        word_type: 'idiom',
        categories: [topics.length + 1],
        ipa,
        example: example[0] ?? '',
        example_vn: example[1] ?? '',
        image: picture ? `images/topic-${picture}.webp` : null,
        audio: isSpoken ? getRecordingPath('idiom', i + 1) : null,
      })
    }
  },

  routes({ open, learner, admin }, store) {
    const saveRecordings = replaceAudios(store, 'Vocabulary')
    // The recordings aren't part of the row. `saveSeparately` hands the `audios` of the form to
    // `saveRecordings`, and `toResponse` reads them back into the answer.
    addResource(admin, '/vocabularies', vocabularies(store), {
      ...vocabularyListRules(store),
      required: ['word'],
      numbers: ['level_id'],
      json: ['translations'],
      lists: ['categories', 'audios'],
      saveSeparately: { audios: saveRecordings },
      defaults: () => newVocabulary({}),
      // Copies the edited translations into the flat fields. The form also sends the old flat
      // text, so `??` is essential: if the translation is "" and `word_vn` is "mưa", the result is
      // "", whereas `||` would bring the removed text back. Without a translation, the flat field
      // stays.
      deriveFields: ({ categories, translations, word_vn, definition_vn, example_vn }) => ({
        categories: (categories ?? []).map(Number),
        word_vn: translations?.vi?.word ?? word_vn,
        definition_vn: translations?.vi?.definition ?? definition_vn,
        example_vn: translations?.vi?.example ?? example_vn,
      }),
      toResponse: (word, c) => ({
        ...withLevelAndCategories(store, word),
        audios: listAudios(store, 'Vocabulary', word.id).map((audio) => toAudioResponse(c, audio)),
      }),
      // Replacing the recordings with an empty list removes those of the word before the word
      // itself goes.
      beforeDelete: (word) => saveRecordings(word, []),
    })

    open.get('/vocabularies', (c) => {
      const { data, meta } = paginateRows(c, vocabularies(store).all(), {
        search: ['word', 'word_vn'],
        searchParameter: 'keywords',
        filters: ['word_type'],
        perPage: 15,
      })
      // Builds the full answer only for the rows of the requested page, since each one needs
      // several lookups.
      return c.json({
        data: data.map(({ id }) => vocabularyForLearner(store, id, c.get('user'))),
        meta,
      })
    })

    open.get('/vocabularies/word/:word', (c) => {
      // An unknown word isn't an error here: the answer is a success with null as its data.
      const match = findVocabulary(store, c.req.param('word'))
      return c.json({ data: match ? vocabularyForLearner(store, match.id, c.get('user')) : null })
    })

    addFavoriteEndpoints(learner, store, {
      kind: 'vocabulary',
      table: vocabularies(store),
      path: '/favorite-vocabularies',
      search: ['word', 'word_vn'],
      toResponse: (id, user) => vocabularyForLearner(store, id, user),
    })
  },
}
