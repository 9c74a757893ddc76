/*
 * Sends import files through the real app and checks what the other routes then return. The tests
 * share one in-memory store, so rows from earlier tests remain; later ones therefore pick rows by
 * position or compare counts. `send` signs in and makes the request, and `importFile` wraps text
 * in an uploaded file.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import { exercises } from './listening'

const store = openStore(':memory:')
const app = createApp(store)

/**
 * Signs in again for each request and returns the parsed body without checking the status, so a
 * failed request shows up through its `message`.
 */
async function send(path: string, options: { method?: string; body?: string | FormData } = {}) {
  const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
  const signedIn = await app.request('/api/login', { method: 'POST', body: account })
  const { token } = await signedIn.json()
  const headers = { Authorization: `Bearer ${token}` }
  return (await app.request(`/api${path}`, { ...options, headers })).json()
}

/**
 * `kind` is the part of the path before `/import/json`, so the same helper serves exercises and
 * conversations.
 */
function importFile(text: string, kind = 'listening/exercises') {
  const form = new FormData()
  form.set('file', new File([text], 'exercises.json', { type: 'application/json' }))
  return send(`/admin/${kind}/import/json`, { method: 'POST', body: form })
}

/**
 * The second case puts numbers in quotes and writes true as "TRUE", so 3.8 becomes "3.8". Both
 * cases must give the same result, which shows that the import converts text to numbers and
 * booleans.
 */
const sample = readFileSync('public/sample-listening-exercises.json', 'utf8')
test.each([
  ['the sample file', sample],
  [
    'a file from a spreadsheet',
    sample.replace(/(?<=: )[\d.]+(?=,?$)/gm, '"$&"').replaceAll(': true', ': "TRUE"'),
  ],
])('imports %s as exercises that learners can open', async (_, text) => {
  expect(await importFile(text)).toMatchObject({ imported_count: 2 })
  // The file adds two exercises at the end of the table, so the second from last is the first one
  // in the file.
  const { id } = exercises(store).all().at(-2)!
  const { data } = await send(`/listening/exercises/${id}`)
  expect(data).toMatchObject({ lesson_id: 1, audio_type: 'dialogue', vocabularies: { length: 3 } })
  const lines = await send(`/listening/exercises/${id}/subtitles`)
  // Expects the number 3.8, not text, and a translation that the import built from the Vietnamese
  // line.
  expect(lines.data[1]).toMatchObject({
    start_time: 3.8,
    translations: { text: expect.stringMatching(/^Cho tôi/) },
  })
})

test('gives each line of an imported conversation its own place', async () => {
  // The orders sent are 2, 1, 1. "Hello" and "Bye" tie and keep their file order, "Hi" comes last,
  // and the stored orders are renumbered to 1, 2, 3.
  const messages = ['Hi', 'Hello', 'Bye'].map((content, i) => ({ content, order: i ? 1 : 2 }))
  await importFile(JSON.stringify([{ title: 'A', messages }]), 'conversations')
  const [{ id }] = (await send('/admin/conversations')).data
  const { data } = await send(`/admin/conversations/${id}/messages`)
  expect(data.map((line: { message: string }) => line.message)).toEqual(['Hello', 'Bye', 'Hi'])
  expect(data.map((line: { order: number }) => line.order)).toEqual([1, 2, 3])
})

test('adds a word only once to an imported flashcard set', async () => {
  const form = new FormData()
  // "morning" and "Morning" count as the same word, so three entries give two cards.
  const vocabularies = ['morning', 'name', 'Morning'].map((word) => ({ word }))
  form.set('file', new File([JSON.stringify([{ name: 'A', vocabularies }])], 'a.json'))
  await send('/flashcards/import/json', { method: 'POST', body: form })
  const { id } = (await send('/admin/flashcards?limit=0')).data.at(-1)
  expect((await send(`/flashcards/${id}`)).data.flashcard_vocabularies).toHaveLength(2)
})

test('imports nothing from a file with an error, and explains the error', async () => {
  const countBefore = exercises(store).all().length
  // Each key is a file and each value the message it must cause. Positions in messages count from
  // 1, and nested lists add their own position. Some files begin with a valid exercise, to prove
  // that it is not saved when a later entry fails.
  const errors = {
    '[': /JSON hợp lệ/,
    '{}': /mảng/,
    '[{"title":"A"},{}]': /^Mục 2, title: thiếu/,
    '[{"title":"A","questions":{}}]': /^Mục 1, questions: /,
    '[{"title":"A","questions":[null]}]': /^Mục 1, questions 1: /,
    '[{"title":"A"},{"title":"B","vocabularies":[{"word":"a"},{"word":7}]}]':
      /^Mục 2, vocabularies 2, word: /,
  }
  for (const [text, reason] of Object.entries(errors)) {
    expect((await importFile(text)).message).toMatch(reason)
  }
  expect(exercises(store).all()).toHaveLength(countBefore)
})
