/*
 * Tests the exam endpoints through the whole app, from signing in to reading the stored rows.
 * Requests go directly to the app without a network server, and the store lives in memory. All
 * tests share this store, so an exam created in one test is still there in the next.
 */
import { expect, it } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import { type ExamOption, type ExamQuestion, examTables } from './records'

const store = openStore(':memory:')
const app = createApp(store)

/**
 * Signs in once and returns a function that sends requests with the token of that account.
 */
async function signedIn(email: string) {
  const account = { email, password: 'password' }
  const response = await app.request('/api/login', {
    method: 'POST',
    body: JSON.stringify(account),
  })
  const { token } = (await response.json()) as { token: string }
  return async (method: string, path: string, body?: Record<string, unknown>) => {
    // Form data can carry files as well as text. The form is sent only if there is a body, because
    // a GET request can't have one.
    const form = new FormData()
    for (const [name, value] of Object.entries(body ?? {})) form.set(name, value as string)
    const response = await app.request(`/api${path}`, {
      method,
      headers: { Authorization: `Bearer ${token}` },
      body: body && form,
    })
    // Merges the HTTP status into the parsed response, so a test can check both on one object.
    return { status: response.status, ...(await response.json()) }
  }
}

it('gives the first exams a level, because the form refuses an exam without one', async () => {
  const send = await signedIn('admin@example.com')
  const { data: exams } = await send('GET', '/admin/exams')
  expect(exams.map(({ level }: { level: unknown }) => level)).not.toContain(null)
})

it('stores questions with their options and files', async () => {
  const send = await signedIn('admin@example.com')
  const { data: exam } = await send('POST', '/admin/exams', { title: 'New', level_id: '1' })
  expect(exam).toMatchObject({ level: { id: 1 }, questions_count: 0, passing_score: 70 })
  // 101 is just above the highest passing score, which is 100.
  const impossible = { title: 'New', passing_score: '101' }
  expect((await send('POST', '/admin/exams', impossible)).status).toBe(422)

  const questions = `/admin/exams/${exam.id}/questions`
  const picture = new File(['picture'], 'cat.png')
  const sent = { type: 'word_meaning', content: 'cat', image: picture, metadata: '{}' }
  type Question = Omit<ExamQuestion, 'id'> & { id: number; options: ExamOption[] }
  const { data: question }: { data: Question } = await send('POST', questions, sent)
  // Requests the returned address to show that the file was stored and can be read back unchanged.
  expect(await (await app.request(question.image_path!)).text()).toBe('picture')

  const options = `/admin/exams/questions/${question.id}/options`
  const { data: first } = await send('POST', options, { content: 'mèo', is_correct: '1' })
  // Sends no `content`, since the uploaded picture has to become the content of the option.
  const { data: second } = await send('POST', options, { content_type: 'image', image: picture })
  expect([first.order, second.order]).toEqual([1, 2])
  expect(await (await app.request(second.content)).text()).toBe('picture')

  const path = `${questions}/${question.id}`
  // Reads the store directly, because the responses contain a URL in place of the stored path. As
  // a function, it gets the current value after each request.
  const stored = () => examTables(store).options.get(second.id)?.content
  const isPath = expect.stringMatching(/^uploads/) // A full URL would contain the server's current address.
  // Sends back the URL exactly as received, as a form does when nothing was edited. The store must
  // still hold a path afterwards, here and when all options are sent together below.
  await send('POST', `${options}/${second.id}`, { content: second.content })
  expect(stored()).toEqual(isPath)
  await send('POST', path, { options: JSON.stringify([first, second]) })
  expect(stored()).toEqual(isPath)
  // A request without `options` must leave them alone instead of removing them.
  const untouched = await send('POST', path, { content: 'the cat' })
  expect(untouched.data.options).toEqual([first, second])
  // Leaves out `second`, which must disappear, and adds a new option before `first`. Both end up
  // with order 1: "chó" from its position, "mèo" because it sends its own order. The latter must
  // also keep its id.
  const replaced = await send('POST', path, {
    options: JSON.stringify([{ content: 'chó' }, { ...first, metadata: '{"hint":"meo"}' }]),
  })
  expect(replaced.data.options).toMatchObject([
    { content: 'mèo', metadata: '{"hint":"meo"}', id: first.id },
    { content: 'chó', is_correct: false },
  ])

  const answers = `/exams/${exam.id}/questions/${question.id}`
  expect((await send('GET', answers)).data).toEqual(replaced.data)
  const learner = await signedIn('learner@example.com')
  expect((await learner('GET', answers)).status).toBe(403)
})

it('generates an exam with the requested type and number of questions', async () => {
  const send = await signedIn('admin@example.com')
  // 14 is more than one topic offers, so the questions must come from several topics.
  const request = { title: 'Made', level: 'A2', lesson_id: '8', question_count: '14' }
  const kind = { ...request, question_type: 'fill_in_blank' }
  const { data: exam } = await send('POST', '/admin/gemini/generate-exams', kind)
  expect(exam).toMatchObject({ title: 'Made', lesson: { id: 8 }, questions_count: 14 })
  // The newest exam of the lesson comes first, so this also checks the filter and the sorting.
  const { data } = await send('GET', '/admin/exams?lesson_id=8&sortBy=created_at&sortOrder=desc')
  expect(data[0].id).toBe(exam.id)
})
