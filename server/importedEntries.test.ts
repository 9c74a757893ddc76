/*
 * Checks that the import endpoints accept their samples, and that a sample with one replaced part
 * is either accepted or refused with 422 before anything is inserted. All cases share one app, one
 * store and one administrator token, so rows from accepted files remain for later cases.
 */
import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { createApp } from './app'
import { openStore, Table } from './store'

const app = createApp(openStore(':memory:'))
const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
const { token } = await (await app.request('/api/login', { method: 'POST', body: account })).json()

/**
 * The path is relative to the working directory, so the tests have to run from the folder that
 * contains `public`.
 */
const readSample = (name: string) => JSON.parse(readFileSync(`public/sample-${name}.json`, 'utf8'))
const translations = { vi: { name: 'Xin chào' }, hi: { name: '' } }
/**
 * Maps each endpoint's path, without "/api", to a valid file. Paths with an id need conversation
 * 1, task 1 and topic 1 among the initial records.
 */
const imports: Record<string, unknown> = {
  '/admin/listening/exercises/import/json': readSample('listening-exercises'),
  '/admin/conversations/import/json': readSample('conversations'),
  '/admin/conversations/1/messages/import/json': [
    { role: 'b', message: 'Hello', ipa: '', order: 1, translations },
  ],
  '/flashcards/import/json': readSample('flash-card'),
  '/admin/vocabularies/import/json': readSample('vocabulary'),
  '/admin/courses/import/json': readSample('courses'),
  '/admin/tasks/1/progresses/import/json': [
    { sentence: 'Hello', translate_vn: 'Xin chào', type: 'speak', name: 'Say hello', translations },
  ],
  '/admin/topics/1/lessons/import-effortless-json': {
    lesson: {
      title_en: 'At the bank',
      listening: { english: 'Good morning.\nI need cash.', vietnamese: 'Chào.' },
      qa: [{ q_en: 'How much?', a_en: 'Ten dollars.' }],
      vocabulary: [{ word: 'cash', meaning: 'tiền mặt' }],
      sentences: [{ en: 'I need cash.', vi: 'Tôi cần tiền.' }],
    },
  },
}

/** Returns copies of a value in which one part, at any depth, is replaced. */
function replaceEachPart(value: unknown, replacement: unknown): unknown[] {
  // For [1, {a: 2}] and null, the results are null, [null, {a: 2}], [1, null] and [1, {a: null}].
  // The sample itself is never changed, so it can be reused for the next replacement.
  const parts = typeof value === 'object' && value ? Object.entries(value) : []
  return [
    replacement,
    ...parts.flatMap(([key, part]) =>
      replaceEachPart(part, replacement).map((changed) =>
        Array.isArray(value)
          ? value.with(Number(key), changed)
          : { ...(value as object), [key]: changed },
      ),
    ),
  ]
}

test.each(Object.entries(imports))(
  '%s stores nothing from a file with an error at any place',
  async (path, sample) => {
    // The spy still calls the real method, so accepted files are stored as usual.
    const insert = vi.spyOn(Table.prototype, 'insert')
    const importFile = async (content: unknown) => {
      // Forgets the calls of the previous import, which may have been accepted.
      insert.mockClear()
      const form = new FormData()
      const file = new File([JSON.stringify(content)], 'a.json')
      form.set(path.includes('effortless') ? 'json_file' : 'file', file)
      const headers = { Authorization: `Bearer ${token}` }
      return app.request(`/api${path}`, { method: 'POST', headers, body: form })
    }
    // The unchanged sample must pass first: if it were refused, the refusals below would prove
    // nothing.
    expect((await importFile(sample)).ok).toBe(true)

    for (const replacement of [null, 7, 'text', {}, [null]]) {
      for (const content of replaceEachPart(sample, replacement)) {
        const response = await importFile(content)
        // Some replacements are still valid, such as text in place of other text or null for an
        // optional field.
        if (response.ok) continue
        expect(response.status, JSON.stringify(content)).toBe(422)
        expect(insert).not.toHaveBeenCalled()
      }
    }
  },
)
