/*
 * Tests the study list endpoints by sending requests to the whole app in process, over an
 * in-memory store. Each test starts with `connect`, which builds a new store and app and registers
 * two users, so no data passes from one test to the next. The tokens of these users, `owner` and
 * `other`, are then given to `send` to choose who makes the request. The tests check the result
 * mostly by reading the list back through the API, not by looking into the store.
 */
import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'

const lists = '/studio/study-lists'

async function connect() {
  const store = openStore(':memory:')
  const app = createApp(store)
  // Returns the HTTP status and the fields of the JSON answer in one object. The answer is spread
  // last, so a `status` field in it would replace the HTTP status.
  async function send(method: string, path: string, body?: object, token = '') {
    // A form goes out without a Content-Type, because the platform has to set one that includes
    // the boundary between the parts.
    const isForm = body instanceof FormData
    const response = await app.request(`http://api.test/api${path}`, {
      method,
      headers: {
        Authorization: `Bearer ${token}`,
        ...(!isForm && { 'Content-Type': 'application/json' }),
      },
      body: isForm ? body : body && JSON.stringify(body),
    })
    return { status: response.status, ...(await response.json()) }
  }
  const register = async (email: string) =>
    (await send('POST', '/register', { name: email, email, password: 'password' })).token as string
  return {
    app,
    send,
    owner: await register('a@example.com'),
    other: await register('b@example.com'),
  }
}

test('hides private lists from other users, and makes users the owners of their copies', async () => {
  const { send, owner, other } = await connect()
  const { data } = await send('POST', lists, { title: 'Public' }, owner)
  // The title alone would give `public`, which is reserved because `/public` is the address of the
  // list of public lists.
  expect(data.slug).toBe('public-2')
  const path = `${lists}/${data.slug}`
  const item = { name: 'rain', meaning: 'mưa' }
  await send('POST', `${path}/items/add`, item, owner)
  // A function, because the same three requests run before and after the list becomes public. The
  // first carries no user's token, so it stands for a visitor. The clone has a side effect: when
  // it succeeds, it creates the copy that is read further down.
  const statuses = async () => [
    (await send('GET', path)).status,
    (await send('POST', `${path}/clone`, {}, other)).status,
    (await send('POST', `${path}/items/add`, item, other)).status,
  ]
  // The attempt to add an item also gets 404 and not 403, since the check for visibility comes
  // before the check for ownership.
  expect(await statuses()).toEqual([404, 404, 404])

  await send('POST', path, { title: 'Public', is_public: 'true' }, owner)
  expect(await statuses()).toEqual([200, 200, 403])
  // Without `include_public`, this request returns just the user's own lists, so the copy is the
  // first entry although the original is public too.
  const [copy] = (await send('GET', lists, undefined, other)).data
  expect(copy).toMatchObject({ title: 'Public (bản sao)', is_public: false, items_count: 1 })
  expect((await send('GET', path, undefined, other)).data.can_edit).toBe(false)
  expect((await send('GET', `${lists}/${copy.slug}`, undefined, other)).data).toMatchObject({
    can_edit: true,
    items: [item],
  })
})

test('stores the picture and recording of an item as files, and keeps them when the item changes', async () => {
  const { app, send, owner } = await connect()
  const { slug } = (await send('POST', lists, { title: '天气' }, owner)).data
  const path = `${lists}/${slug}`
  const read = async () => (await send('GET', path, undefined, owner)).data.items[0]
  const image = `data:image/png;base64,${btoa('picture')}`
  const audio = `data:audio/wav;base64,${btoa('sound')}`
  await send('POST', `${path}/items/add`, { name: 'a', meaning: 'b', image, audio }, owner)
  const item = await read()
  // The picture comes back as a URL that the app itself serves, while the recording comes back as
  // its stored path.
  expect(await (await app.request(item.image)).text()).toBe('picture')
  expect(item.audio).toMatch(/^uploads\/.*\.wav$/)

  // Sends the item back just as it was read, with a URL for the picture and a path for the
  // recording. The update must recognise both as files it already has, or the comparison below
  // fails.
  await send('PUT', `${path}/items/${item.id}/update`, { ...item, name: 'c' }, owner)
  expect(await read()).toEqual({ ...item, name: 'c' })
})

test('imports complete rows and reports the incomplete ones', async () => {
  const { send, owner } = await connect()
  const { slug } = (await send('POST', lists, { title: 'Import' }, owner)).data
  const load = (kind: string, file: File | string) => {
    const form = new FormData()
    form.set('file', file)
    return send('POST', `${lists}/${slug}/import/${kind}`, form, owner)
  }
  const json = JSON.stringify({ items: [{ name: 'one', meaning: 'một', order: 1 }] })
  expect((await load('json', new File([json], 'a.json'))).data.imported_count).toBe(1)
  // The second row has a meaning but no word, so it is skipped and reported as number 2. The
  // header doesn't count as a row.
  const table = 'name,meaning,note\ntwo,hai,số\n,ba,\n'
  expect((await load('excel', new File([table], 'a.csv'))).data).toEqual({
    imported_count: 1,
    skipped_count: 1,
    errors: [expect.stringContaining('Mục 2')],
  })
  // A string instead of a file takes the path for pasted text. The fourth column and the empty
  // line are dropped.
  await load('excel', 'four | bốn | /fɔː/ | 1\n\n')
  expect(await load('excel', new File(['x'], 'a.xls'))).toMatchObject({
    status: 422,
    message: expect.any(String),
  })
  // The rows of the three successful imports follow each other, since each import continues the
  // order of the items before it.
  const { items } = (await send('GET', `${lists}/${slug}`, undefined, owner)).data
  expect(items.map((item: Record<string, string>) => [item.name, item.meaning, item.ipa])).toEqual([
    ['one', 'một', ''],
    ['two', 'hai', ''],
    ['four', 'bốn', '/fɔː/'],
  ])
})
