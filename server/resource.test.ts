/*
 * Exercises `addResource` through HTTP requests, with books as parents, pages as ordered children
 * and tags saved in a table of their own. The setup builds a new app and an empty store before
 * each test, so ids start at 1 again and paths such as `/books/1/pages` can be written out. `send`
 * merges the status into the JSON answer, so one assertion can check both.
 */
import { Hono } from 'hono'
import { beforeEach, expect, it } from 'vitest'
import { type Env, respondToError } from './http'
import { media } from './media'
import { addResource } from './resource'
import { newSlug } from './slugs'
import { type Row, type Store, openStore } from './store'

interface Book extends Row {
  name: string
  slug: string
  cover: string | null
  translations: Record<string, { name: string }>
}
interface Page extends Row {
  book_id: number
  text: string
  order: number
}
interface Tag extends Row {
  book_id: number
  name: string
}

let api: Hono<Env>
let store: Store

beforeEach(() => {
  api = new Hono<Env>()
  api.onError(respondToError)
  store = openStore(':memory:')
  // All four access levels lead to the same app, so a test can read a stored cover without signing
  // in.
  media.routes({ open: api, learner: api, admin: api, site: api }, store)

  const books = store.table<Book>('books')
  const tags = store.table<Tag>('tags')
  // Makes the tags disappear with their book. For pages, `addResource` does this itself through
  // `parent`.
  books.owns(tags, 'book_id')
  addResource(api, '/books', books, {
    search: ['name'],
    searchParameter: 'keywords',
    required: ['name'],
    json: ['translations', 'tags'],
    // Only a new book gets a slug. Renaming keeps it, which the first test relies on when it
    // compares the renamed book with the old one.
    deriveFields: ({ name }, old) => (old ? {} : { slug: newSlug(books, name) }),
    saveSeparately: {
      // Stores nothing, but the entry makes `checkPaths` look for file paths inside `files`.
      files() {},
      tags(book, names) {
        // Replaces the whole list, so sending `[]` leaves a book without tags.
        tags.removeWhere((tag) => tag.book_id === book.id)
        for (const name of names as string[]) tags.insert({ book_id: book.id, name })
      },
    },
    toResponse: (book) => ({
      ...book,
      tags: tags.filter((tag) => tag.book_id === book.id).map((tag) => tag.name),
    }),
  })
  addResource(api, '/books/:parent/pages', store.table<Page>('pages'), {
    parent: { table: books, key: 'book_id' },
    hasOrderField: true,
  })
})

async function send(method: string, path: string, fields?: Record<string, unknown>) {
  const entries = Object.entries(fields ?? {})
  const form = new FormData()
  for (const [name, value] of entries) form.set(name, value as string | File)
  // The test environment loses empty form fields, so only requests with a file are sent as a form.
  const isForm = entries.some(([, value]) => value instanceof File)
  const body = isForm ? form : fields && JSON.stringify(fields)
  const response = await api.request(path, { method, body })
  return { status: response.status, ...(await response.json()) }
}

it('returns a picture, translations and a list as the form has sent them', async () => {
  const translations = { vi: { name: 'Gia đình' } }
  const cover = new File(['picture'], 'cover.png', { type: 'image/png' })
  const form = {
    name: 'Gia đình',
    cover,
    translations: JSON.stringify(translations),
    tags: '["a","b"]',
  }
  const { data: book } = await send('POST', '/books', form)
  expect(book).toMatchObject({ slug: 'gia-dinh', translations, tags: ['a', 'b'] })
  expect(await (await api.request(`/storage/${book.cover}`)).text()).toBe('picture')
  // The first book already has the slug `gia-dinh`, so the same name gets a number.
  expect((await send('POST', '/books', form)).data.slug).toBe('gia-dinh-2')

  // Fields that aren't sent keep their values, and fields that are sent empty become empty.
  const renamed = await send('POST', `/books/${book.id}`, { name: 'Family', tags: '[]' })
  const changes = { name: 'Family', tags: [], updated_at: expect.any(String) }
  expect(renamed.data).toEqual({ ...book, ...changes })
  // An empty value isn't checked as a file path, so a client can remove a cover.
  expect((await send('POST', `/books/${book.id}`, { cover: '' })).data.cover).toBe('')

  expect(await send('POST', '/books', { name: 'C', translations: '{' })).toMatchObject({
    status: 422,
    errors: { translations: [expect.any(String)] },
  })
  expect((await send('GET', '/books?keywords=family')).data).toHaveLength(1)
})

// `settings` isn't saved separately, so its nested `image` passes. `cover_file` is refused by its
// name at the top level, and `file` because it is inside `files`.
it('accepts any field in JSON data, but no path of a file that the record doesn’t have', async () => {
  const settings = { cover: { image: 'https://example.com/a.png' } }
  expect((await send('POST', '/books', { name: 'A', settings })).data.settings).toEqual(settings)
  for (const fields of [{ cover_file: 'uploads/a.png' }, { files: [{ file: 'uploads/a.png' }] }]) {
    expect((await send('POST', '/books', { name: 'A', ...fields })).status).toBe(422)
  }
})

// The second number is the order that the client sends. For 2 to 5, C, D and E drop to 2, 3 and 4,
// while B gets 4.5, which is rounded up to 5. For 3 to 3, nothing moves.
it.each([
  [1, 2, 'BACDE'],
  [1, 3, 'BCADE'],
  [2, 5, 'ACDEB'],
  [5, 2, 'AEBCD'],
  [3, 3, 'ABCDE'],
])('moves a row from place %i to place %i', async (from, order, expected) => {
  await send('POST', '/books', { name: 'One' })
  for (const text of 'ABCDE') await send('POST', '/books/1/pages', { text })
  await send('POST', `/books/1/pages/${from}`, { order })
  const { data: pages } = await send('GET', '/books/1/pages')
  expect(pages.map((page: Page) => page.text).join('')).toBe(expected)
  expect(pages.map((page: Page) => page.order)).toEqual([1, 2, 3, 4, 5])
})

it('lists, orders and deletes child records with their parent', async () => {
  for (const name of ['One', 'Two']) await send('POST', '/books', { name, tags: '["a"]' })
  for (let i = 1; i <= 11; i += 1) await send('POST', '/books/1/pages', { text: `${i}` })
  // The book in the path wins over the `book_id` that was sent, and the order counts only the
  // pages of that book.
  const { data: other } = await send('POST', '/books/2/pages', { text: 'other', book_id: '1' })
  expect(other).toMatchObject({ book_id: 2, order: 1 })

  // The old order 0 must survive an update without a position: page 1 keeps it and stays first.
  // Page 5 keeps its place too, and the new page gets 11 + 1 = 12.
  store.table<Page>('pages').update(1, { order: 0 }) // as in some imported files
  await send('POST', '/books/1/pages/1', { order: '' })
  await send('POST', '/books/1/pages/5', { order: '0' })
  await send('POST', '/books/1/pages', { text: 'new', order: '0' })
  const texts = (await send('GET', '/books/1/pages')).data.map((page: Page) => page.text)
  expect(texts).toEqual(['1', '2', '3', '4', '5', '6', '7', '8', '9', '10', '11', 'new'])

  // The last path names an existing page under the wrong book, which must look like a missing one.
  for (const [method, path] of [
    ['GET', '/books/9/pages'],
    ['POST', '/books/9/pages'],
    ['DELETE', `/books/1/pages/${other.id}`],
  ] as const) {
    expect((await send(method, path)).status, path).toBe(404)
  }
  await send('DELETE', '/books/1')
  expect(store.table('pages').all()).toEqual([other])
  expect(store.table('tags').all()).toHaveLength(1)
})
