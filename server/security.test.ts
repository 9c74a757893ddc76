/*
 * Checks the whole app for what it must refuse, survive or keep unreadable. Most requests go
 * directly to the app through `send`, while those that depend on the `Host` header or on Vite pass
 * through a real local server. The tests share one in-memory store and two signed-in accounts, so
 * a change that one test makes, such as hiding a course, remains for the tests after it. Only the
 * test of the older database uses a store and apps of its own.
 */
import { existsSync } from 'node:fs'
import { type RequestListener, createServer, get } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { createServer as createVite } from 'vite'
import { expect, test, vi } from 'vitest'
import writeXlsxFile from 'write-excel-file/node'
import { createApp } from './app'
import { serveAllowedHosts } from './hosts'
import { type Row, type Store, openStore } from './store'

const store = openStore(':memory:')
const app = createApp(store)

interface TestRequest {
  method?: string
  path: string
  as?: string
  body?: object
}

/**
 * Without `as`, the request has a bearer header with no token, like a visitor who isn't signed in.
 * `to` lets a test address a second app, such as a restarted one.
 */
async function send({ method = 'POST', path, as = '', body }: TestRequest, to = app) {
  // A form must be passed on as it is, because the request then gets the content type with the
  // boundary that separates the fields.
  const isForm = body instanceof FormData
  const response = await to.request(path, {
    method,
    headers: { Authorization: `Bearer ${as}` },
    body: isForm ? body : body && JSON.stringify(body),
  })
  const text = await response.text()
  // Only answers that look like JSON are parsed. A downloaded file or an error page leaves `body`
  // undefined but can still be checked through `text`.
  return { status: response.status, text, body: /^[{[]/.test(text) ? JSON.parse(text) : undefined }
}

const signIn = async (email: string, password = 'password'): Promise<string> =>
  (await send({ path: '/api/login', body: { email, password } })).body.token
/**
 * Also serves to find out whether a token still works: it answers 401 if not.
 */
const getSignedInUser = (as: string) => send({ method: 'GET', path: '/api/user', as })

/**
 * The random address keeps learners apart, since all tests register in the same store.
 */
async function newLearner(name = 'A', email = `${crypto.randomUUID()}@example.com`) {
  const body = { name, email, password: 'password' }
  return { email, token: (await send({ path: '/api/register', body })).body.token as string }
}

/** Requests a password reset for this address and returns the token from the link in the terminal. */
async function mailedToken(email: string) {
  // The link is only printed, so the log is captured for this one request and restored right after
  // it.
  const log = vi.spyOn(console, 'log').mockImplementation(() => {})
  await send({ path: '/api/forgot-password', body: { email } })
  const output = String(log.mock.lastCall)
  log.mockRestore()
  expect(output).not.toContain('\n')
  // Takes the first link of the output. The check of its origin fails if text from the email
  // address comes before the real link and contains a link itself.
  const [link] = /http:\S+/.exec(output) ?? []
  const address = new URL(link!)
  expect(address.origin).toBe('http://localhost:3000')
  return address.searchParams.get('token')!
}
const resetPassword = (token: string, email: string) =>
  send({
    path: '/api/reset-password',
    body: { token, email, password: 'new password', password_confirmation: 'new password' },
  })

function formWith(file: File) {
  const form = new FormData()
  form.set('file', file)
  return form
}

/** Sends a request over the network with this `Host` header. */
async function requestWithHost(
  host: string,
  path = '/api/vocabularies',
  serve: RequestListener = getRequestListener(app.fetch),
) {
  const server = createServer()
  // The server has no handler of its own: `serveAllowedHosts` connects it with `serve`, which is
  // either the app or Vite.
  serveAllowedHosts(['learn.example'], server, serve)
  // Port 0 lets the system choose a free port, which is known only once the server listens.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  const { port } = server.address() as AddressInfo
  const response = await new Promise<{ status?: number; text: string }>((resolve, reject) => {
    // The connection goes to the local server in each case. Only the header names the other host.
    const options = { port, host: '127.0.0.1', path, headers: { host } }
    get(options, (response) => {
      let text = ''
      response.on('data', (part) => (text += part))
      response.on('end', () => resolve({ status: response.statusCode, text }))
    }).on('error', reject)
  })
  server.close()
  return response
}

/** Sends a request to the build tool's server, which serves the client in development. */
async function requestFromBuildTool(path: string) {
  // In middleware mode Vite opens no port, so `requestWithHost` can put its middlewares behind the
  // same host check. Without the file watcher and the web socket, less has to be shut down
  // afterwards.
  const vite = await createVite({
    logLevel: 'silent',
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, watch: null, ws: false },
  })
  const response = await requestWithHost('localhost', path, vite.middlewares)
  await vite.close()
  return response
}

/**
 * Both accounts exist as soon as `createApp` has filled the empty store.
 */
const admin = await signIn('admin@example.com')
const learner = await signIn('learner@example.com')

// Each case names a status and a piece of the message, because the right status alone could come
// from a different check than the intended one.
test('refuses forbidden and malformed requests, each with its own reason', async () => {
  const upload = { path: '/api/admin/files', as: admin, body: formWith(new File(['a'], 'a.txt')) }
  const { id: fileId } = (await send(upload)).body.data
  const file = `/api/admin/files/${fileId}`
  // The stored path, needed below to ask Vite for the uploaded file directly.
  const { path: kept } = store.table<Row & { path: string }>('files').get(fileId)!
  // This is the token as the database holds it. Sending it must not sign anybody in.
  const { token: storedToken } = store.table<Row & { token: string }>('sessions').all()[0]!
  const changed = await newLearner()
  // The link has to be requested before the password changes, as the case below expects the change
  // to make it invalid.
  const link = await mailedToken(changed.email)
  const passwords = { current_password: 'password', new_password: 'other password' }
  // A second session changes the password, so `changed.token` belongs to another session of the
  // same learner, which must end too.
  await send({ path: '/api/change-password', as: await signIn(changed.email), body: passwords })
  const promoted = await newLearner()
  // The same two checks for a new role: the old session and the old link must both stop working.
  const oldLink = await mailedToken(promoted.email)
  const { id: promotedId } = (await getSignedInUser(promoted.token)).body.data
  const role = { name: 'A', email: promoted.email, role: 'admin', is_active: true }
  await send({ path: `/api/admin/users/${promotedId}`, as: admin, body: role })
  const courses = store.table<Row & { slug: string }>('courses')
  // `update` returns the course, whose slug is then used to request it without signing in. Course
  // 2 becomes private and course 4 inactive, and both must look as if they didn't exist.
  const { slug } = courses.update(2, { is_private: true } as object)!
  courses.update(4, { is_active: false } as object)
  const rows = Array.from({ length: 100_000 }, (_, i) => [`word ${i}`, 'meaning'])
  const workbook = new Uint8Array(await writeXlsxFile([['name', 'meaning'], ...rows]).toBuffer())
  const list = { path: '/api/studio/study-lists', as: learner, body: { title: 'Large' } }
  const importing = `/api/studio/study-lists/${(await send(list)).body.data.slug}/import/excel`

  const farPlace = new FormData()
  // A valid array index in JavaScript: storing a value there would make an array with a length of
  // 4294967291.
  farPlace.set('answers[4294967290]', '1')
  const deepPlace = new FormData()
  // One field name with 4000 nested levels, while the loop below builds 500 levels for a JSON
  // body. Forms and JSON each need their own check of the depth.
  deepPlace.set(`style${'[font]'.repeat(4000)}`, '1')
  let deepStyle = {}
  for (let level = 0; level < 500; level += 1) deepStyle = { font: deepStyle }
  const progress = { path: '/api/lessons-progress', as: learner }
  const ofHiddenCourse = { lesson_id: 37, study_time: 9, completed: 1 }
  // Here the content is a number where text is expected. The reward has the opposite mistake, with
  // text as its price.
  const post = { title: 'A', slug: 'a', content: 5, category_id: 1 }
  const reward = { name: 'A', description: 'A', price: 'much' }

  const google = { id_token: 'admin@example.com' }
  // The requests are functions, so that none starts before the loop reaches it and all run one
  // after another.
  const requests: [() => Promise<{ status?: number; text: string }>, number, string][] = [
    [() => send({ method: 'PUT', path: file, as: admin, body: { path: '../a' } }), 422, 'path'],
    [() => send({ method: 'PUT', path: file, as: admin, body: { path: ['x'] } }), 422, 'path'],
    [() => requestFromBuildTool(`/.local/${kept}`), 403, 'Restricted'],
    [() => requestWithHost('foreign.example:3000'), 403, 'HOSTS'],
    [() => send({ path: '/api/login/google', body: google }), 403, 'bằng mật khẩu'],
    [() => getSignedInUser(storedToken), 401, 'đăng nhập'],
    [() => getSignedInUser(changed.token), 401, 'đăng nhập'],
    [() => resetPassword(link, changed.email), 422, 'hết hạn'],
    [() => getSignedInUser(promoted.token), 401, 'đăng nhập'],
    [() => resetPassword(oldLink, promoted.email), 422, 'hết hạn'],
    [() => send({ method: 'GET', path: `/api/courses-public/slug/${slug}` }), 404, 'khóa học'],
    [() => send({ method: 'GET', path: '/api/courses/2', as: learner }), 404, 'khóa học'],
    [() => send({ method: 'GET', path: '/api/courses/4', as: learner }), 404, 'khóa học'],
    [() => send({ path: '/local/scores', body: { result: {} } }), 401, 'đăng nhập'],
    [() => send({ ...list, body: { title: 'A', description: {} } }), 422, 'description'],
    [() => send({ path: '/api/login', body: farPlace }), 422, 'answers'],
    [() => send({ ...list, body: deepPlace }), 422, 'style'],
    [() => send({ ...list, body: { title: 'A', style: deepStyle } }), 422, 'quá nhiều cấp'],
    [() => send({ ...list, body: { title: 'A', style: { font: { size: 9 } } } }), 422, 'size'],
    [() => send({ ...progress, body: { lesson_id: 1, study_time: -1 } }), 422, 'study_time'],
    [() => send({ ...progress, body: { lesson_id: 1, study_time: 86_401 } }), 422, 'study_time'],
    [() => send({ ...progress, body: ofHiddenCourse }), 404, 'bài học'],
    [() => send({ path: '/api/admin/blog/posts', as: admin, body: post }), 422, 'content'],
    [() => send({ path: '/api/admin/rewards', as: admin, body: reward }), 422, 'price'],
    [
      () => send({ path: importing, as: learner, body: formWith(new File([workbook], 'a.xlsx')) }),
      422,
      'File không được vượt quá 10MB',
    ],
  ]
  for (const [request, status, reason] of requests) {
    const response = await request()
    expect(response).toMatchObject({ status, text: expect.stringContaining(reason) })
  }
  // Local names pass with or without a port, and an IPv6 address in brackets. The configured name
  // is compared without regard to upper and lower case.
  for (const host of ['localhost:3000', '127.0.0.1', '[::1]:3000', 'Learn.example']) {
    expect((await requestWithHost(host)).status, host).toBe(200)
  }
})

// No line measures the time. Processing that takes far too long shows up because the test exceeds
// Vitest's time limit.
test('processes very long texts and lists without blocking the server', async () => {
  const list = { path: '/api/studio/study-lists', as: learner, body: { title: 'Busy' } }
  const adding = `${list.path}/${(await send(list)).body.data.slug}/items/add`
  // Begins like an embedded picture but never gets to its data, so a pattern has to read all
  // 500,000 letters before it can give up.
  const image = `data:image/${'a'.repeat(500_000)}`
  const item = { path: adding, as: learner, body: { name: 'a', meaning: 'b', image } }
  expect((await send(item)).status).toBe(200)
  // None of these tags is ever closed. A pattern that searches from each one to the end of the
  // text would need about 125 billion steps.
  const content = '<'.repeat(500_000)
  const body = { title: 'A', slug: 'busy', content, category_id: 1 }
  expect((await send({ path: '/api/admin/blog/posts', as: admin, body })).status).toBe(201)
  // Contains one known type twice and 10,000 unknown ones. The answer must have exactly one entry,
  // so repeated and unknown types are both dropped.
  const types = ['exam', 'exam', ...Array.from({ length: 10_000 }, (_, i) => `invented ${i}`)]
  const plan = { path: '/api/checklists/bulk/multiple', as: learner, body: { types } }
  expect((await send(plan)).body.data).toMatchObject([{ type: 'exam' }])
})

test('prints a reset link in one line, whatever the address contains, and lets the link expire after an hour', async () => {
  // The name part of the address contains a line break and a link of its own. `mailedToken` does
  // the checking: it expects a single line and a first link that leads to the local site.
  const { email } = await newLearner('A', 'a\nhttp://foreign.example@example.com')
  const token = await mailedToken(email)

  // Moves the clock forward by 3,600,000 milliseconds, one hour. Only `Date` is replaced, because
  // the request could hang if the timers stood still too.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 })
  expect((await resetPassword(token, email)).status).toBe(422)
  vi.useRealTimers()
  // Back at the real time, the same token works. So it was refused only for its age, and the
  // failed attempt didn't use it up.
  expect((await resetPassword(token, email)).status).toBe(200)
})

test('finds people by part of their name, but only by their whole email address', async () => {
  const names = ['Zoe Alpha', 'Zoe Beta']
  // `email` comes from the first element, so it belongs to Zoe Beta, the name that the last search
  // expects.
  const [{ email }] = [await newLearner(names[1]), await newLearner(names[0])]
  const find = async (query: string) => {
    const path = `/api/social/search-users?${query}`
    const { users } = (await send({ method: 'GET', path, as: learner })).body.data
    return users.data.map(({ name }: { name: string }) => name)
  }
  expect(await find('q=zoe&sort_by=name')).toEqual(names)
  expect(await find('q=zoe&sort_by=created_at&sort_direction=desc')).toEqual(names.toReversed())
  // Without its last letter the address finds nobody, so addresses can't be guessed piece by
  // piece.
  expect(await find(`q=${email.slice(0, -1)}`)).toEqual([])
  expect(await find(`q=${email}`)).toEqual([names[1]])
})

test('encrypts the tokens and course passwords of an older database when the server starts', async () => {
  const old: Store = openStore(':memory:')
  // The first start fills the database and records the finished steps in `seeded`. Removing those
  // records makes the second start do them again, this time with the plain values added in
  // between.
  createApp(old)
  old
    .table<Row & { feature: string }>('seeded')
    .removeWhere(({ feature }) => /^(hashed-tokens|sealed-)/.test(feature))
  // Written directly to the tables, since the app itself would encrypt the password first.
  old.table<Row & { password: string }>('courses').update(3, { password: 'old secret' })
  old.table<Row & { token: string }>('sessions').insert({ token: 'old token' })
  const restarted = createApp(old)

  const everything = ['courses', 'sessions'].map((kind) => JSON.stringify(old.table(kind).all()))
  expect(everything.join()).not.toMatch(/old (secret|token)/)
  const body = { email: 'learner@example.com', password: 'password' }
  const { token } = (await send({ path: '/api/login', body }, restarted)).body
  // Enrolling with the old password shows that the value was converted and can still be read, not
  // just removed.
  const enroll = { path: '/api/courses/3/enroll', as: token, body: { password: 'old secret' } }
  expect((await send(enroll, restarted)).status).toBe(201)
})

test('lets nobody into a protected course, but lists the API keys, after the key file was lost', async () => {
  // Decodes to 45 bytes, enough for the 12 of the initialization vector, the 16 of the tag and 17
  // of content. `decrypt` therefore gets as far as checking the tag, fails there and returns null.
  const encryptedWithLostKey = 'x'.repeat(60)
  // Copies course 1 without its id, so the copy gets an id of its own and course 1 keeps its
  // password.
  const { id } = store.table<Row & { password: string }>('courses').insert({
    ...store.table<Row & { password: string }>('courses').get(1)!,
    id: undefined,
    password: encryptedWithLostKey,
  })
  store.table<Row & { credentials: string }>('api_keys').update(1, {
    credentials: encryptedWithLostKey,
  })
  const path = `/api/courses/${id}/enroll`
  // The unreadable password becomes null, so a missing password or null in the request must not
  // count as equal to it.
  for (const body of [{}, { password: null }, { password: 'secret' }]) {
    expect((await send({ path, as: learner, body })).status).toBe(403)
  }
  expect((await send({ method: 'GET', path: '/api/admin/api-keys', as: admin })).status).toBe(200)
})

test('reads uploaded files only from the uploads folder, and deletes them together with their folder', async () => {
  const folder = await send({ path: '/api/admin/folders', as: admin, body: { name: 'A' } })
  const form = formWith(new File(['text'], 'a.txt'))
  form.set('folder_id', String(folder.body.data.id))
  const { id } = (await send({ path: '/api/admin/files', as: admin, body: form })).body.data
  const file = `/api/admin/files/${id}`

  // The file really exists, one level above `.local`, so a refusal can't be due to a missing file.
  const foreign = { name: 'a', path: '../package.json' }
  expect((await send({ method: 'PUT', path: file, as: admin, body: foreign })).status).toBe(422)
  const download = { method: 'GET', path: `${file}/download`, as: admin }
  expect((await send(download)).text).toBe('text')

  const table = store.table<{ id: number; path: string }>('files')
  const { path } = table.get(id)!
  // An older server may have stored such a path.
  table.update(id, { path: foreign.path })
  expect((await send(download)).status).toBe(404)
  // The real path has to be back before the folder is deleted, or else the uploaded file couldn't
  // be found and removed.
  table.update(id, { path })

  await send({ method: 'DELETE', path: `/api/admin/folders/${folder.body.data.id}`, as: admin })
  expect(existsSync(`.local/${path}`)).toBe(false)
  expect(existsSync('package.json')).toBe(true)
})
