/*
 * Tests the course structure through the HTTP API, from the administrator's edits to what a
 * learner then sees. One app with an in-memory store serves the whole run, so rows made by one
 * test are still there for the next; the tests therefore pick out their own rows by returned id or
 * by last position. Both accounts must be signed in before the first test, because `call` takes
 * its token from the shared `tokens`, and `add` builds on `call` to create records as the
 * administrator.
 */
import { beforeAll, expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'

const app = createApp(openStore(':memory:'))
const tokens: Record<string, string> = {}

/**
 * Form data is passed on untouched so that the request can set its own multipart boundary. Without
 * a body, `JSON.stringify(undefined)` gives undefined, which keeps GET requests free of one.
 */
async function call(as: 'admin' | 'learner', method: string, path: string, body?: object) {
  const response = await app.request(`/api${path}`, {
    method,
    headers: { Authorization: `Bearer ${tokens[as]}` },
    body: body instanceof FormData ? body : JSON.stringify(body),
  })
  // The status is not checked here, so a test about a refusal can read the message, but an
  // unexpected error shows up only as missing fields.
  return response.json()
}

beforeAll(async () => {
  for (const role of ['admin', 'learner'] as const) {
    const account = { email: `${role}@example.com`, password: 'password' }
    // The login request itself goes out with "Bearer undefined", as the token is stored only after
    // the answer.
    tokens[role] = (await call(role, 'POST', '/login', account)).token
  }
})

/**
 * An order of 0 asks for a place at the end: the third lesson created this way in a topic comes
 * back with order 3. `fields` is spread last, so a test can send its own order.
 */
const add = async (path: string, fields: object) =>
  (await call('admin', 'POST', `/admin/${path}`, { order: '0', ...fields })).data

test('shows learners the lessons that administrators created, in order and with their content', async () => {
  const unit = await add('units', { course_id: 1, name: 'New unit' })
  const topic = await add('topics', { unit_id: unit.id, name: 'New topic' })
  const made = []
  // The exam has an empty `content_id`, which covers a lesson that opens nothing yet.
  for (const [type, content_id] of [
    ['task', 2],
    ['exam', ''],
    ['writing', 3],
  ]) {
    made.push(await add('lessons', { topic_id: topic.id, name: type, type, content_id }))
  }
  // A writing lesson delivers its content as `listening_exercise`, not under the name of its type.
  expect(made[2]).toMatchObject({
    order: 3,
    listening_exercise: { id: 3, title: 'Food and drinks' },
  })

  const lessons = async () => {
    const { data } = await call('learner', 'GET', '/courses/1')
    expect(data.units.at(-1)).toMatchObject({ name: 'New unit' })
    return data.units.at(-1).topics[0].lessons
  }
  // `toMatchObject` also compares the length of an array, so exactly these three lessons must
  // appear.
  expect(await lessons()).toMatchObject([{ task: { id: 2 } }, { name: 'exam' }, { order: 3 }])

  // Reversing gives writing 1, exam 2 and task 3. With the exam switched off next, learners should
  // see writing and then task.
  const order = made.toReversed().map(({ id }, i) => ({ id, order: i + 1 }))
  await call('admin', 'POST', `/admin/lessons/${topic.id}/reorder`, { lessons: order })
  await call('admin', 'POST', `/admin/lessons/${made[1].id}/active`, { is_active: false })
  expect(await lessons()).toMatchObject([{ type: 'writing' }, { type: 'task' }])

  // Only the unit is deleted, yet the lessons two levels below it must be gone as well.
  await call('admin', 'DELETE', `/admin/units/${unit.id}`)
  expect((await call('admin', 'GET', `/admin/lessons?topic_id=${topic.id}`)).data).toEqual([])
})

test('includes only the attached words in the study list of a topic', async () => {
  const topic = await add('topics', { unit_id: 1, name: 'Words' })
  const attach = (ids: number[]) =>
    call('admin', 'POST', `/admin/topics/${topic.id}/vocabularies`, { vocabulary_ids: ids })
  // The second call repeats an attached word and leaves out 3. Attaching adds to the list, so 3 is
  // still there to be removed, and 5 must remain once.
  await attach([3, 5])
  await attach([5])
  await call('admin', 'DELETE', `/admin/topics/${topic.id}/vocabularies/3`)
  const taught = await call('learner', 'GET', `/topics/${topic.id}/study-list`)
  expect(taught.data.items).toMatchObject([{ type: 'vocabulary', data: { id: 5 } }])
})

/**
 * Sends the lesson as an uploaded JSON file, wrapped in an object with the key `lesson`.
 */
function importLessonSet(topicId: number, lesson: object) {
  const form = new FormData()
  form.set('json_file', new File([JSON.stringify({ lesson })], 'set.json'))
  return call('admin', 'POST', `/admin/topics/${topicId}/lessons/import-effortless-json`, form)
}

test('imports a lesson set as four lessons in order', async () => {
  const topic = await add('topics', { unit_id: 1, name: 'Imported' })
  // The import adds the missing Vietnamese texts of stored words and sentences.
  await add('vocabularies', { word: 'Cash' })
  await add('sentences', { name: 'I need cash.' })
  const { lessons } = await importLessonSet(topic.id, {
    title_en: 'At the bank',
    title_vi: 'Ở ngân hàng',
    listening: { english: 'Good morning.\nI need cash.', vietnamese: 'Chào.\nTôi cần tiền.' },
    qa: [{ q_en: 'How much?', a_en: 'Ten dollars.' }],
    vocabulary: [{ word: 'cash', meaning: 'tiền mặt' }, { word: 'Cash' }],
    sentences: [{ en: 'I need cash.', vi: 'Tôi cần tiền.' }],
  })
  // The lessons have a fixed order that differs from the order of the parts in the file: words,
  // listening, sentences, then the questions and answers.
  expect(lessons).toMatchObject([
    { type: 'flashcard', order: 1, translations: { vi: { name: 'Ở ngân hàng: Từ vựng' } } },
    { type: 'listening', order: 2 },
    { type: 'flashcard', order: 3 },
    { type: 'conversation', order: 4 },
  ])
  const words = await call('learner', 'GET', `/flashcards/${lessons[0].flashcard.id}`)
  // `cash` and `Cash` must become a single card for the stored word, which takes its missing
  // meaning from the entry that has one.
  expect(words.data.flashcard_vocabularies).toMatchObject([
    { vocabulary: { word: 'Cash', word_vn: 'tiền mặt', translations: { word: 'tiền mặt' } } },
  ])
  const { data: phrases } = await call('learner', 'GET', `/flashcards/${lessons[2].flashcard.id}`)
  expect(phrases.flashcard_sentences).toMatchObject([
    { sentence: { translations: { name: 'Tôi cần tiền.' } } },
  ])
  const talk = await call('learner', 'GET', `/conversations/${lessons[3].conversation.id}`)
  // One question with its answer makes two messages, the question spoken by `a` and the answer by
  // `b`.
  expect(talk.data.messages).toMatchObject([{ role: 'a', message: 'How much?' }, { role: 'b' }])
})

test('creates no lessons for the parts that are missing in a lesson set', async () => {
  const topic = await add('topics', { unit_id: 1, name: 'Imported' })
  const words = { title_en: 'Words', vocabulary: [{ word: 'cash' }] }
  expect((await importLessonSet(topic.id, words)).lessons).toMatchObject([{ type: 'flashcard' }])
  // A title without any part to import is answered with a message instead of lessons.
  expect((await importLessonSet(topic.id, { title_en: 'Nothing' })).message).toMatch('thiếu')
})

test('generates flashcards only for whole words of the sentences, also in the plural', async () => {
  const { id } = await add('sentences', { name: 'Good mornings, where is my name today?' })
  const path = '/admin/flashcards/2/generate/from-sentences'
  const { data: set } = await call('admin', 'POST', path, { sentence_ids: [id] })
  const { data } = await call('learner', 'GET', `/flashcards/${set.id}`)
  const words = data.flashcard_vocabularies.map(({ vocabulary }: any) => vocabulary.word)
  // `mornings` has to match the stored `morning`. `toEqual` also fixes the order of the cards and
  // rules out extra words.
  expect(words).toEqual(['morning', 'name', 'today', 'my'])
})

test('adds recordings to a generated listening exercise, so that learners can finish its lesson', async () => {
  const form = new FormData()
  form.set('name', 'Hi.')
  form.set('audios[0][file]', new File(['sound'], 'hi.mp3'))
  const { id, audios } = (await call('admin', 'POST', '/admin/sentences', form)).data
  const path = '/admin/listening/exercises/1/generate/from-sentences'
  const { data: exercise } = await call('admin', 'POST', path, { sentence_ids: [id] })
  const { data } = await call('learner', 'GET', `/listening/exercises/${exercise.id}`)
  // The exercise and its lines have separate recordings: the exercise needs one of its own to be
  // playable to the end, while the line below must use the file uploaded with the sentence.
  expect(data.audio).toMatch(/mp3$/)
  const lines = await call('learner', 'GET', `/listening/exercises/${exercise.id}/subtitles`)
  expect(lines.data[0].audio).toBe(audios[0].audio_url)
})

test('keeps each meaning in the line of its sentence when sentences are added to a listening exercise', async () => {
  // Starts with two lines of text but only one meaning, so a meaning that was simply appended
  // would land beside "Bye.".
  const { data } = await call('admin', 'POST', '/admin/listening/exercises', {
    title: 'Greetings',
    subtitle: 'Hi.\nBye.',
    translations: { vi: { subtitle: 'Chào.' } },
  })
  const body = { sentence_ids: [1], exercise_id: data.id }
  await call('admin', 'POST', '/admin/listening/exercises/1/generate/from-sentences', body)
  // This is another write to the same exercise, so the checks below also show that it leaves the
  // texts intact.
  await call('admin', 'PATCH', `/admin/listening/exercises/${data.id}/toggle-active`)
  const filled = await call('admin', 'GET', `/admin/listening/exercises/${data.id}`)
  const { name, translate_vn } = (await call('admin', 'GET', '/admin/sentences/1')).data
  expect(filled.data.subtitle).toBe(`Hi.\nBye.\n${name}`)
  // The empty line holds the place of the meaning that "Bye." lacks.
  expect(filled.data.subtitle_vn).toBe(`Chào.\n\n${translate_vn}`)
  expect(filled.data.translations.vi.subtitle).toBe(filled.data.subtitle_vn)
})

test('lets learners complete all lessons of a course whose lessons share their content', async () => {
  const body = { level: 'A1', unit_count: 3, topic_count: 4, lesson_count: 8 }
  const [{ id }] = (await call('admin', 'POST', '/admin/gemini/generate-courses', body)).data
  await call('learner', 'POST', `/courses/${id}/enroll`, {})
  // Fetched anew on each call, first for the lessons and at the end for the progress that has
  // built up since.
  const openCourse = async () => (await call('learner', 'GET', `/courses/${id}`)).data
  const lessons = (await openCourse()).units.flatMap((unit: any) =>
    unit.topics.flatMap((topic: any) => topic.lessons),
  )
  for (const { id: lesson_id, type, ...lesson } of lessons) {
    if (type === 'exam') {
      // With a passing score of 0, an attempt that is completed without answers still passes. The
      // exam lesson gets its progress from that attempt, so the loop skips the progress request.
      await call('admin', 'POST', `/admin/exams/${lesson.exam.id}`, { passing_score: 0 })
      const { data } = await call('learner', 'POST', `/exams/${lesson.exam.id}/start`)
      await call('learner', 'POST', `/exams/attempts/${data.id}/complete`)
      continue
    }
    const progress = { lesson_id, study_time: 60, completed: 1 }
    if (type === 'translation') {
      // The page of a translation lesson sends the lesson that the exercise names.
      const path = `/listening/exercises/${lesson.listening_exercise.id}`
      // Since lessons share exercises, the exercise can name a different lesson from the one in
      // this loop; the course must reach 100 percent all the same.
      progress.lesson_id = (await call('learner', 'GET', path)).data.lesson_id
    }
    await call('learner', 'POST', '/lessons-progress', progress)
  }
  expect((await openCourse()).progress.completion_percentage).toBe(100)
})

test('shows learners the exam that was generated for a lesson without content', async () => {
  const { id: lesson_id } = await add('lessons', { topic_id: 1, name: 'Exam', type: 'exam' })
  const exam = { title: 'New', level: 'A1', question_type: 'mixed', lesson_id }
  await call('admin', 'POST', '/admin/gemini/generate-exams', exam)
  const { data } = await call('learner', 'GET', '/courses/1')
  // The new lesson is the last one in its topic, and the exam must reach it through the
  // `lesson_id` sent with the request, as the lesson was created without content.
  expect(data.units[0].topics[0].lessons.at(-1).exam).toMatchObject({ title: 'New' })
})

test.each([
  ['task', 'tasks'],
  ['flashcard', 'flashcards'],
  ['exam', 'exams'],
])('does not bind a saved %s to the lesson that opened it', async (type, path) => {
  const lesson = await add('lessons', { topic_id: 1, name: type, type })
  // Sends both `title` and `name` so that the same call suits all three kinds of content.
  const content = await add(path, { title: 'New', name: 'New' })
  const findLessonId = async () =>
    (await call('admin', 'GET', `/admin/${path}?limit=0`)).data.find(
      (row: { id: number }) => row.id === content.id,
    ).lesson_id
  await call('admin', 'POST', `/admin/lessons/${lesson.id}`, { content_id: content.id })
  expect(await findLessonId()).toBe(lesson.id)
  // Saves the content with the `lesson_id` it was shown with, as an edit form would. That must not
  // become a lasting link: once the lesson opens record 1 instead, this content belongs to no
  // lesson.
  await call('admin', 'POST', `/admin/${path}/${content.id}`, { lesson_id: lesson.id })
  await call('admin', 'POST', `/admin/lessons/${lesson.id}`, { content_id: 1 })
  expect(await findLessonId()).toBeNull()
})

test('does not let learners generate exams', async () => {
  const body = { sentence_ids: [], question_count: 5 }
  const refused = await call('learner', 'POST', '/exams/8/generate/from-sentences', body)
  expect(refused.message).toBe('Bạn không có quyền truy cập')
})
