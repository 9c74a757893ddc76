/*
 * Tests the course endpoints through HTTP requests to an app with a database in memory. Most tests
 * share this app and its example data, so changes remain: a lesson that one test hides stays
 * hidden for the next. Each test therefore registers learners with their own email addresses, or
 * signs in as the example administrator. The ids in the tests are those of the example courses and
 * lessons.
 */
import { expect, test } from 'vitest'
import { createApp } from '../app'
import { type Row, openStore } from '../store'

const app = createApp(openStore(':memory:'))

/**
 * Sends a request and returns its status with the parsed JSON. Without a token the header contains
 * an empty one, as in the calls for registering and signing in.
 */
async function call(method: string, path: string, token = '', body?: object) {
  const response = await app.request(`/api${path}`, {
    method,
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    ...(body && { body: JSON.stringify(body) }),
  })
  return { status: response.status, body: await response.json() }
}

const register = async (email: string): Promise<string> => {
  const body = { name: email, email, password: 'password' }
  return (await call('POST', '/register', '', body)).body.token
}

test('opens a protected course only with its password', async () => {
  const token = await register('protected@example.com')
  const refused = await call('GET', '/courses/slug/exam-preparation', token)
  expect(refused).toMatchObject({ status: 403, body: { status_code: 'unenrolled' } })
  // The order matters: the third request repeats the correct password, because the password is
  // checked before the existing enrollment and a wrong one would give 403 instead of 409.
  for (const [password, status] of [
    ['wrong', 403],
    ['secret123', 201],
    ['secret123', 409],
  ] as const) {
    expect((await call('POST', '/courses/3/enroll', token, { password })).status).toBe(status)
  }
  expect((await call('GET', '/courses/slug/exam-preparation', token)).status).toBe(200)
  // Enrolling also makes the course the learner's open course.
  expect((await call('GET', '/user', token)).body.data.course).toMatchObject({ id: 3 })
  // Searches the whole response as text, so the password would be found in any field.
  expect(JSON.stringify(await call('GET', '/courses', token))).not.toContain('secret123')
})

test('keeps the progress of each learner separate, and keeps a lesson completed when the learner opens it again', async () => {
  const [firstToken, otherToken] = [
    await register('one@example.com'),
    await register('other@example.com'),
  ]
  await call('POST', '/courses/1/enroll', firstToken, {})
  // The `user_id` here belongs to an example learner, not to the one who signs in. The server must
  // ignore it and use the token.
  const progress = (completed: number) => ({ user_id: 1, lesson_id: 4, study_time: 9, completed })
  await call('POST', '/lessons-progress', firstToken, progress(1))
  // The second request opens the completed lesson again without completing it, which must not
  // reset the progress.
  await call('POST', '/lessons-progress', firstToken, progress(0))
  const first = async (token: string) => (await call('GET', '/courses', token)).body.data[0]
  expect(await first(firstToken)).toMatchObject({ progress: { completed_lessons_count: 1 } })
  expect(await first(otherToken)).toMatchObject({ progress: { completed_lessons_count: 0 } })
  expect((await call('GET', '/user', firstToken)).body.data.recently_accessed_lesson.id).toBe(4)
})

test('finds the next lesson of the course, or the next one of the same type', async () => {
  const token = await register('next@example.com')
  const next = async (id: number, same: boolean) =>
    (await call('GET', `/lessons/next-lesson/${id}?same_lesson=${same}`, token)).body.data
  // This learner isn't enrolled anywhere. The endpoint only requires that the course is available,
  // which a public course is.
  expect(await next(1, false)).toMatchObject({ id: 2, type: 'flashcard', flashcard: { id: 1 } })
  expect(await next(4, true)).toMatchObject({ type: 'writing', listening_exercise: { id: 2 } })
  // Nothing follows the last lesson of a course, so the search ends there and doesn't continue in
  // another course.
  expect(await next(36, false)).toBeNull()

  // An administrator hides a lesson while a learner studies it.
  const admin = { email: 'admin@example.com', password: 'password' }
  const adminToken = (await call('POST', '/login', '', admin)).body.token
  await call('POST', '/admin/lessons/4/active', adminToken, { is_active: false })
  // Starting from the hidden lesson 4 must still find its place in the course. Starting from
  // lesson 3 must skip it.
  expect(await next(4, false)).toMatchObject({ id: 5 })
  expect(await next(3, false)).toMatchObject({ id: 5 })
})

test('lists the courses in the order that administrators give them', async () => {
  const admin = { email: 'admin@example.com', password: 'password' }
  const adminToken = (await call('POST', '/login', '', admin)).body.token
  // Asks for a large page because the endpoint otherwise returns 6 courses at a time.
  const listIds = async () =>
    (await call('GET', '/courses?per_page=99', adminToken)).body.data.map(
      ({ id }: { id: number }) => id,
    )
  const [first, second, ...others] = await listIds()
  // Moving the second course to place 1 pushes the first one back. The new course is sent with 0,
  // which isn't a place, and is expected at the end.
  await call('POST', `/admin/courses/${second}`, adminToken, { order: 1 })
  const { id: added } = (
    await call('POST', '/admin/courses', adminToken, { name: 'New', order: 0 })
  ).body.data
  expect(await listIds()).toEqual([second, first, ...others, added])
})

test('gives each course of an older database its own place', async () => {
  const olderStore = openStore(':memory:')
  createApp(olderStore)
  const table = olderStore.table<Row & { order?: number }>('courses')
  // Imitates older rows: courses with an odd id get 0, and the others get no order at all.
  for (const { id } of table.all()) table.update(id, { order: id % 2 ? 0 : undefined })
  // Forgetting that `course-orders` was seeded makes the next `createApp` run it again on the same
  // store.
  olderStore
    .table<Row & { feature: string }>('seeded')
    .removeWhere((row) => row.feature === 'course-orders')
  createApp(olderStore)
  expect(table.all().every(({ id, order }) => order === id)).toBe(true)
})

test('keeps the open course of a learner whom an administrator adds to another one', async () => {
  const token = await register('added@example.com')
  const admin = { email: 'admin@example.com', password: 'password' }
  const adminToken = (await call('POST', '/login', '', admin)).body.token
  const { id: user_id } = (await call('GET', '/user', token)).body.data
  const openCourse = async () => (await call('GET', '/user', token)).body.data.course.id
  // The learner has no open course yet, so the first enrollment opens course 2. The second one
  // must not replace it.
  await call('POST', '/admin/courses/2/enroll', adminToken, { user_id })
  expect(await openCourse()).toBe(2)
  await call('POST', '/admin/courses/1/enroll', adminToken, { user_id })
  expect(await openCourse()).toBe(2)
})
