/*
 * Checks that Vietnamese texts stay the same in the two places where records keep them: flat
 * fields such as `word_vn`, and `translations.vi`, which the administrators' forms edit. The tests
 * sign in with a seeded administrator account and go through the import and edit endpoints.
 */
import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'

/**
 * One app serves all tests here, so their changes add up. The cases below each clear a different
 * field and so don't disturb each other.
 */
const app = createApp(openStore(':memory:'))
const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
const { token } = await (await app.request('/api/login', { method: 'POST', body: account })).json()

async function send(method: string, path: string, body?: object) {
  const headers = { Authorization: `Bearer ${token}` }
  const options = { method, headers, body: body instanceof FormData ? body : JSON.stringify(body) }
  return (await (await app.request(`/api/admin${path}`, options)).json()).data
}

test('shows the Vietnamese texts of imported stories and exercises in their forms', async () => {
  const stories = [{ title: 'A', content_en: 'Rain', content_vi: 'Mưa' }]
  await send('POST', '/stories/import/json', { stories })
  // The imported story is expected at the start of its list, the imported exercise at the end.
  expect((await send('GET', '/stories'))[0].translations).toEqual({ vi: { content: 'Mưa' } })

  const subtitles = [{ text: 'Rain', vietnamese_text: 'Mưa' }]
  const form = new FormData()
  form.set('file', new File([JSON.stringify([{ title: 'A', subtitles }])], 'a.json'))
  await send('POST', '/listening/exercises/import/json', form)
  const exercises = await send('GET', '/listening/exercises?limit=0')
  expect(exercises.at(-1).translations).toEqual({ vi: { subtitle: 'Mưa' } })
})

test.each([
  ['/stories/1', 'content_vi', 'content'],
  ['/vocabularies/1', 'word_vn', 'word'],
  ['/vocabularies/1', 'example_vn', 'example'],
  ['/sentences/1', 'translate_vn', 'name'],
])('%s loses its %s when an administrator removes the translation', async (path, field, name) => {
  const record = await send('GET', path)
  // Makes sure that there is a text to remove; otherwise the last check would prove nothing.
  expect(record[field]).toBeTruthy()
  const translations = { vi: { ...record.translations.vi, [name]: '' } }
  // The forms also send the field as they have loaded it.
  const saved = await send('POST', path, { [field]: record[field], translations })
  // The request contains both the old text and an empty translation, and the empty translation
  // must win.
  expect(saved[field]).toBe('')
})
