import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { createApp } from './app'
import { openStore } from './store'

const store = openStore(':memory:')
const app = createApp(store)

interface Sent {
  method?: string
  path: string
  as?: string
  body?: object
}

async function send({ method = 'POST', path, as = '', body }: Sent) {
  const isForm = body instanceof FormData
  const answer = await app.request(path, {
    method,
    headers: {
      Authorization: `Bearer ${as}`,
      ...(!isForm && { 'Content-Type': 'application/json' }),
    },
    body: isForm ? body : body && JSON.stringify(body),
  })
  const text = await answer.text()
  return { status: answer.status, text, body: text.startsWith('{') ? JSON.parse(text) : undefined }
}

async function signIn(email: string, password = 'password'): Promise<string> {
  return (await send({ path: '/api/login', body: { email, password } })).body.token
}

const admin = await signIn('admin@example.com')

function formWith(file: File) {
  const form = new FormData()
  form.set('file', file)
  return form
}

test('an uploaded file is read where the server put it, and leaves the disk with its folder', async () => {
  const folder = await send({ path: '/api/admin/folders', as: admin, body: { name: 'A' } })
  const form = formWith(new File(['text'], 'a.txt'))
  form.set('folder_id', String(folder.body.data.id))
  const { id } = (await send({ path: '/api/admin/files', as: admin, body: form })).body.data
  const file = `/api/admin/files/${id}`

  const foreign = { name: 'a', path: '../package.json' }
  expect((await send({ method: 'PUT', path: file, as: admin, body: foreign })).status).toBe(422)
  const download = { method: 'GET', path: `${file}/download`, as: admin }
  expect((await send(download)).text).toBe('text')

  const table = store.table<{ id: number; path: string }>('files')
  const { path } = table.get(id)!
  // As an older server may have stored it.
  table.update(id, { path: foreign.path })
  expect((await send(download)).status).toBe(404)
  table.update(id, { path })

  await send({ method: 'DELETE', path: `/api/admin/folders/${folder.body.data.id}`, as: admin })
  expect(existsSync(`.local/${path}`)).toBe(false)
  expect(existsSync('package.json')).toBe(true)
})
