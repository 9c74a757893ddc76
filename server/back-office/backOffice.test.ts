import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore, type Row } from '../store'

const store = openStore(':memory:')
const app = createApp(store)
const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
const { token } = await (await app.request('/api/login', { method: 'POST', body: account })).json()

async function send(method: string, path: string, body?: object) {
  const response = await app.request(`/api/admin${path}`, {
    method,
    headers: { Authorization: `Bearer ${token}` },
    body: body instanceof FormData ? body : JSON.stringify(body),
  })
  return { status: response.status, body: await response.json() }
}
const list = async (path: string) => (await send('GET', path)).body.data

test('lists an active subscription as expired after its end, until it is extended', async () => {
  const subscriptions = store.table<Row & { status: string; ends_at: string }>('subscriptions')
  const { id } = subscriptions.find(({ status }) => status === 'active')!
  const listedStatus = async () => {
    const rows: { id: number; status: string }[] = await list('/subscriptions?limit=0')
    return rows.find((row) => row.id === id)!.status
  }
  subscriptions.update(id, { ends_at: new Date(Date.now() - 60 * 86_400_000).toISOString() })
  expect(await listedStatus()).toBe('expired')
  await send('POST', `/subscriptions/${id}/extend`, { days: 30 })
  expect(await listedStatus()).toBe('active')
})

test('adds only the revenue in VND', async () => {
  const total = async () => (await list('/price-plans/statistics/overview')).total_revenue
  const before = await total()
  const { id, total_revenue } = (await list('/price-plans'))[1]
  await send('PUT', `/price-plans/${id}`, { currency: 'USD' })
  expect(total_revenue).toBeGreaterThan(0)
  expect(await total()).toBe(before - total_revenue)
})

test('lists price plans in the order that their forms set', async () => {
  const names = async () => (await list('/price-plans')).map((plan: { name: string }) => plan.name)
  const [first, second, third] = await names()
  await send('PUT', '/price-plans/1', { sort_order: 9 })
  expect(await names()).toEqual([second, third, first])
})

test('keeps one default key for each provider', async () => {
  const [{ id }] = await list('/api-keys')
  const key = { api_provider_id: 1, name: 'New', credentials: 'a', is_default: true }
  await send('POST', '/api-keys', key)
  const defaults = async () =>
    (await list('/api-keys?provider_id=1')).flatMap((row: { name: string; is_default: boolean }) =>
      row.is_default ? row.name : [],
    )
  expect(await defaults()).toEqual(['New'])
  await send('PATCH', `/api-keys/${id}/toggle-default`)
  expect(await defaults()).toEqual(['Khóa thử nghiệm'])
})

test('refuses to move a folder into one of its own subfolders', async () => {
  const move = async (parent_id: number | null) =>
    (await send('PUT', '/folders/1', { parent_id })).status
  expect([await move(1), await move(2), await move(3), await move(null)]).toEqual([
    422, 422, 200, 200,
  ])
})

test.each([
  ['strong', 0],
  ['nbsp', 0],
  ['Thói quen: I drink ', 1],
  ['tea & milk', 1],
])('searches the text of posts, but not their markup: %s', async (search, count) => {
  const [post] = (await list('/blog/posts?search=I drink tea')).data
  const content = '<p>Thói quen: <strong>I</strong>&nbsp;drink</p><p>tea &amp; milk</p>'
  await send('PUT', `/blog/posts/${post?.id ?? 1}`, { content })
  const { data } = await list(`/blog/posts?search=${encodeURIComponent(search)}`)
  expect(data).toHaveLength(count)
})

test('names the row of the file in which a lead is invalid', async () => {
  const form = new FormData()
  form.set('file', new File(['name,email\nAn,an@example.com\n\n,\nBình,wrong\n'], 'a.csv'))
  const { data } = (await send('POST', '/leads/import', form)).body
  expect(data).toMatchObject({ imported: 1, total_processed: 2, validation_failures: [{ row: 5 }] })
})
