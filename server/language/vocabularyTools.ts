/*
 * Gives administrators endpoints to fill in missing parts of words, to create words in bulk, and
 * to import and export them as files. The generated content consists of placeholders: sample
 * recordings, topic pictures and texts from `markAsGenerated`. Imports and exports share the
 * column names in `textColumns`, so an exported file has the headings that the import reads.
 */
import { vietnameseDay } from '../days'
import { type Feature, readBody, readRequiredTexts, rowFromPath } from '../http'
import { selectRows } from '../lists'
import { readJsonRows, readSpreadsheet, sendSpreadsheet } from '../spreadsheets'
import { topics } from '../seed/curriculum'
import { levels } from '../accounts/learnerProfile'
import { sampleRecording, markAsGenerated } from './generated'
import { findAudioUrl } from './recordings'
import {
  type Vocabulary,
  findLevel,
  newVocabulary,
  vocabularies,
  vocabularyCategories,
  vocabularyListRules,
} from './vocabulary'

/**
 * The order sets the order of the columns in the export. A field added here is both exported and
 * imported.
 */
const textColumns = [
  'word',
  'word_vn',
  'word_type',
  'definition',
  'definition_vn',
  'ipa',
  'example',
  'example_vn',
] as const

/** Reads the text fields of a word from a row of an import file. */
export const readTextFields = (row: Partial<Record<string, unknown>>): Partial<Vocabulary> =>
  Object.fromEntries(textColumns.map((name) => [name, String(row[name] ?? '')]))

/**
 * The heading of the export. The rows in the export endpoint must list their values in the same
 * order.
 */
const columns = [...textColumns, 'level', 'category_id'] as const

/** Returns the existing recordings of a word, and sample recordings for the texts that have none. */
const withSampleRecordings = ({ id, audio, definition, example, ...word }: Vocabulary) => ({
  audio: audio ?? sampleRecording(id),
  definition_audio: word.definition_audio ?? (definition && sampleRecording(id + 1)),
  example_audio: word.example_audio ?? (example && sampleRecording(id + 2)),
})

/** Endpoints for administrators to generate, import and export words. */
export const vocabularyTools: Feature = {
  name: 'vocabularyTools',

  routes({ admin }, store) {
    const table = vocabularies(store)
    const categories = vocabularyCategories(store)

    // Registers an endpoint that finds the word in the path and stores the fields that
    // `generateFields` returns. Fields that it doesn't return stay as they are.
    const addGenerateEndpoint = (
      action: string,
      generateFields: (word: Vocabulary) => Partial<Vocabulary>,
    ) =>
      admin.post(`/vocabularies/:id{[0-9]+}/${action}`, (c) => {
        const word = rowFromPath(c, table)
        table.update(word.id, generateFields(word))
        return c.json({ success: true })
      })
    addGenerateEndpoint('text-to-speech', withSampleRecordings)
    // The remainder runs from 0 to one less than the number of topics, and adding 1 makes it the
    // number of a picture. With 5 topics, word 7 gets picture 3. Unlike the other generators, this
    // one replaces what the word already has.
    addGenerateEndpoint('generate-image', ({ id }) => ({
      image: `images/topic-${1 + (id % topics.length)}.webp`,
    }))
    // Keeps every text that is already there and fills only the empty ones.
    addGenerateEndpoint('generate-content', ({ word, ipa, definition, example }) => ({
      ipa: ipa || markAsGenerated(word),
      definition: definition || markAsGenerated(`What "${word}" means`),
      example: example || markAsGenerated(`A sentence with "${word}"`),
    }))
    admin.post('/vocabularies/generate/all-vocabularies', (c) => {
      // Chooses words without a main recording, but `withSampleRecordings` also fills in
      // recordings for their definition and example if these texts exist.
      for (const word of table.filter((row) => !findAudioUrl(store, 'Vocabulary', row)))
        table.update(word.id, withSampleRecordings(word))
      return c.json({ success: true })
    })

    // Both provider names lead to the same code, and the choice has no influence on the result.
    admin.post('/:provider{chatgpt|gemini}/generate-vocabularies', async (c) => {
      const body = await readBody(c)
      const { level, category } = readRequiredTexts(body, 'level', 'category')
      // Creates at most 50 words per request. A missing count becomes NaN, which gives an empty
      // array and so no words.
      const newWords = Array.from({ length: Math.min(Number(body.count), 50) }, (_, i) => {
        const word = markAsGenerated(`${category} ${i + 1}`)
        const level_id = findLevel(store, level)?.id ?? null
        // The name must match exactly. For an unknown category or level the words are still
        // created, just without it.
        const group = categories.find(({ name }) => name === category)
        return table.insert(
          newVocabulary({ word, word_vn: word, level_id, categories: group ? [group.id] : [] }),
        )
      })
      return c.json({ success: true, vocabularies: newWords })
    })

    // Adds one word for each row. An unknown level or category doesn't stop the import; the word
    // is stored without it.
    const importRows = (rows: Record<string, string>[]) => {
      for (const row of rows) {
        const category = categories.get(Number(row.category_id))
        table.insert(
          newVocabulary({
            ...readTextFields(row),
            level_id: findLevel(store, row.level)?.id ?? null,
            categories: category ? [category.id] : [],
          }),
        )
      }
      return { success: true, count: rows.length }
    }
    admin.post('/vocabularies/import/excel', async (c) =>
      c.json(importRows(await readSpreadsheet((await readBody(c)).file, 'word'))),
    )
    admin.post('/vocabularies/import/json', async (c) =>
      c.json(importRows(await readJsonRows((await readBody(c)).file, 'word'))),
    )

    admin.get('/vocabularies/export/excel', (c) => {
      // Takes `where` out of the shared rules so that it can be wrapped below. The remaining rules
      // apply unchanged, apart from the name of the search parameter.
      const { where, ...rules } = vocabularyListRules(store)
      const words = selectRows(c, table.all(), {
        ...rules,
        searchParameter: 'search',
        // The export uses other names for the query parameters than the list.
        where: (word, query) => where!(word, { ...query, category_id: query.category ?? '' }),
      })
      // Writes the code of the level, which `findLevel` understands on import. There is one column
      // for the category, so a word with the categories [2, 5] is exported with 2 only.
      const rows = words.map((word) => [
        ...textColumns.map((name) => word[name]),
        levels(store).get(word.level_id ?? 0)?.code ?? '',
        String(word.categories?.[0] ?? ''),
      ])
      return sendSpreadsheet(c, `vocabularies-${vietnameseDay()}.xlsx`, [[...columns], ...rows])
    })
  },
}
