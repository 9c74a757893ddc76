/*
 * Tests the learner's side of the API from request to response, without a network port. All tests
 * share one app and one in-memory store, so changes made by one test remain for the next. Each
 * test therefore registers its own learners and sends requests with their tokens; some also change
 * rows directly in the store or log in as an administrator.
 */
import { expect, it } from 'vitest'
import { createApp } from './app'
import { openStore } from './store'

const store = openStore(':memory:')
const app = createApp(store)

/**
 * Registers a learner through the API and returns the id with a `send` that already carries the
 * token. The random email keeps learners apart in the shared store. `native_language` decides
 * which translations the learner gets.
 */
async function newLearner(native_language = 'vi') {
  const email = `${crypto.randomUUID()}@example.com`
  const send = async (method: string, path: string, body?: object | FormData, token?: string) => {
    // A form must go out without a Content-Type set here: the request adds its own, with the
    // boundary that separates the fields. Without a body, `JSON.stringify(undefined)` gives
    // undefined, so GET requests stay valid.
    const isForm = body instanceof FormData
    const response = await app.request(path, {
      method,
      headers: {
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(body && !isForm && { 'Content-Type': 'application/json' }),
      },
      body: isForm ? body : JSON.stringify(body),
    })
    return { status: response.status, body: await response.json() }
  }
  const account = { name: 'A', email, password: 'password', native_language }
  const { token, user } = (await send('POST', '/api/register', account)).body
  return {
    id: user.id as number,
    send: (method: string, path: string, body?: object | FormData) =>
      send(method, path, body, token),
  }
}

it('keeps each learner’s favorites separate', async () => {
  const [firstLearner, otherLearner] = [await newLearner(), await newLearner()]
  // The address has a capital and a hyphen, but must find the word stored as "thank you".
  const { data: word } = (await firstLearner.send('GET', '/api/vocabularies/word/Thank-you')).body
  expect(word).toMatchObject({ word: 'thank you', is_favorite: false })

  const body = { vocabulary_id: word.id }
  await firstLearner.send('POST', '/api/favorite-vocabularies', body)
  // Adding the same favorite twice must do no harm: the single DELETE below has to leave the list
  // empty.
  await firstLearner.send('POST', '/api/favorite-vocabularies', body)
  const check = `/api/favorite-vocabularies/${word.id}/check`
  expect((await firstLearner.send('GET', check)).body).toEqual({ is_favorite: true })
  expect((await otherLearner.send('GET', check)).body).toEqual({ is_favorite: false })

  await firstLearner.send('DELETE', '/api/favorite-vocabularies', body)
  expect(
    (await firstLearner.send('GET', '/api/favorite-vocabularies/review/list')).body.data,
  ).toEqual([])
})

it('returns the steps of a drill in order, with texts in the learner’s language', async () => {
  // The query asks for the newest steps first, yet the drill must keep its own order, because a
  // learner has to go through the steps in sequence.
  const path = '/api/tasks/1/progresses?sortBy=created_at&sortOrder=desc&limit=0'
  const { data } = (await (await newLearner()).send('GET', path)).body
  expect(data.map((step: { type: string }) => step.type)).toEqual([
    'guide',
    'listen_repeat',
    'speak',
    'fill',
    'speak_hidden',
  ])
  expect(data[0].translations.name).toBe('Nghe rồi nói')
  expect(data[1].sentence.translations.name).toBe('Chào buổi sáng, tôi tên là Anna.')
  // A learner whose language has no texts gets null, not the Vietnamese ones.
  const { data: foreign } = (await (await newLearner('th')).send('GET', path)).body
  expect(foreign[0].translations).toBeNull()
})

it.each(['tasks', 'flashcards', 'conversations', 'exams', 'listening_exercises'])(
  'opens %s that an administrator has switched off only for administrators',
  async (kind) => {
    const { id, send } = await newLearner()
    // The kind is a table name, and only its underscore differs from the address:
    // `listening_exercises` becomes `/api/listening/exercises/5`.
    const open = async () => (await send('GET', `/api/${kind.replace('_', '/')}/5`)).status
    expect(await open()).toBe(200)
    // Written directly to the shared store, so row 5 of this table stays switched off for the
    // tests that follow.
    store.table<{ id: number; is_active: boolean }>(kind).update(5, { is_active: false })
    expect(await open()).toBe(404)
    // The learner keeps the same token, so the new role has to take effect without another login.
    store.table<{ id: number; role: string }>('users').update(id, { role: 'admin' })
    expect(await open()).toBe(200)
  },
)

it('returns the accepted answers for a subtitle, or its translation if there are none', async () => {
  const { send } = await newLearner()
  const { data } = (await send('GET', '/api/listening/exercises/1/subtitles')).body
  // With accepted answers, `translations` is an array with one entry for each wording. Without
  // them, as for the next subtitle, it is a single object with the translated text.
  expect(data[1].translations.map((rendering: { en: string }) => rendering.en)).toEqual([
    'Nice to meet you, Anna. I am Minh.',
    "Nice to meet you, Anna. I'm Minh.",
  ])
  expect(data[2].translations).toEqual({ text: 'Bạn đến từ đâu?' })
})

it('recognizes the expected text in a recording unless a test has set another result', async () => {
  const { send } = await newLearner()
  // Sends a recording with the text that the learner should say. The default sound is just the
  // bytes of "voice", which is enough to count as speech because they aren't silent.
  const say = async (reference_text: string, sound: BlobPart = 'voice') => {
    const form = new FormData()
    form.set('file', new File([sound], 'recording.wav'))
    form.set('reference_text', reference_text)
    return (await send('POST', '/scoring/api/v1/score', form)).body
  }
  const heard = await say('Good morning.')
  expect(heard).toMatchObject({ status: 'completed', hypothesis: 'Good morning.', score: 90 })
  // Asking for the job again must give the same result as the first response, with the recognized
  // text also under `text`.
  const polled = await send('GET', `/scoring/api/v1/transcribe/${heard.job_id}`)
  expect(polled.body).toEqual({ ...heard, text: 'Good morning.' })

  const result = { hypothesis: 'good', score: 40 }
  // The result is set for one reference text only, so "Good night." is still recognized as usual.
  await send('POST', '/local/scores', { reference_text: 'Good morning.', result })
  expect(await say('Good morning.')).toMatchObject(result)
  expect(await say('Good night.')).toMatchObject({ hypothesis: 'Good night.' })
  // Zero bytes stand for silence, which must give an empty text and a score of 0.
  const silence = new Uint8Array(1000)
  expect(await say('Good night.', silence)).toMatchObject({ hypothesis: '', score: 0 })
  const sentence = crypto.getRandomValues(new Uint8Array(5000))
  // A pause after the sentence must not make the whole recording count as silence, even though two
  // thirds of its bytes are zero.
  const thenSilence = new Blob([sentence, new Uint8Array(10_000)])
  expect(await say('Good night.', thenSilence)).toMatchObject({ hypothesis: 'Good night.' })
  expect((await app.request('/scoring/api/v1/score', { method: 'POST' })).status).toBe(401)
})

it('lists words for review until the learner has mastered them, and counts the mastered words', async () => {
  const { send } = await newLearner()
  const dueWords = async () =>
    (await send('GET', '/api/vocabulary-progress/review/list')).body.data.map(
      (entry: { vocabulary_id: number }) => entry.vocabulary_id,
    )
  // Derives `state` and `mastered` from the level as a client would: 4 and 5 mean mastered, lower
  // levels don't.
  const grade = (vocabulary_id: number, familiarity_level: number) => {
    const mastered = familiarity_level >= 4
    const body = {
      vocabulary_id,
      state: mastered ? 'known' : 'unknown',
      familiarity_level,
      mastered,
    }
    return send('POST', '/api/vocabulary-progress', body)
  }
  expect(await dueWords()).toEqual([])
  await send('POST', '/api/lessons-progress', { lesson_id: 1, study_time: 60, completed: 1 })
  await send('POST', '/api/favorite-vocabularies', { vocabulary_id: 40 })
  const due = await dueWords()
  // The completed lesson brings in words 1 to 6, and the favorite adds 40.
  expect(due).toEqual([1, 2, 3, 4, 5, 6, 40])

  await grade(1, 5)
  await grade(2, 1)
  await grade(40, 1)
  await grade(40, 5)
  // Level 6 is out of range. The refused grade must leave no trace, so word 3 keeps its place at
  // the front of the list below.
  expect((await grade(3, 6)).status).toBe(422)
  // A reviewed word comes last. Otherwise, ten difficult words would hide all others.
  expect(await dueWords()).toEqual([3, 4, 5, 6, 2])
  // Mastering word 40 removes it from the favorites to review, but it remains a favorite, as the
  // next request shows.
  expect((await send('GET', '/api/favorite-vocabularies/review/list')).body.data).toEqual([])
  const favorites = await send('GET', '/api/favorite-vocabularies?page=1&per_page=12')
  expect(favorites.body).toMatchObject({
    data: [{ vocabulary: { id: 40 } }],
    meta: { last_page: 1, total: 1 },
  })
  const { vocabulary_stats, learning_progress } = (await send('GET', '/api/user/stats/dashboard'))
    .body
  // A completed lesson continues the streak, even without a check-in.
  expect(learning_progress).toMatchObject({ completed_lessons: 1, study_streak: 1 })
  // Of the seven words, 1 and 40 are mastered, 2 has level 1, and 3 to 6 were never graded and
  // count as level 0. Word 40 was graded twice but counts once, with its latest level.
  expect(vocabulary_stats).toMatchObject({
    mastered_vocabularies: 2,
    total_vocabularies: 7,
    vocabularies_by_level: { level_0: 4, level_1: 1, mastered: 2 },
  })
})

it('limits percentages to 100 and completed lessons to the number of lessons', async () => {
  const { id, send } = await newLearner()
  const account = { email: 'admin@example.com', password: 'password' }
  const { token } = (await send('POST', '/api/login', account)).body
  const asAdmin = async (method: string, path: string, body?: object) => {
    const headers = { Authorization: `Bearer ${token}` }
    // Returns only the body and doesn't check the status, so a failed request shows up only in
    // later expectations. The body goes out without a JSON content type.
    return (await app.request(path, { method, headers, body: JSON.stringify(body) })).json()
  }
  // Removes other accounts first, so that the percentile is calculated with few learners left.
  for (let other = 3; other < 20; other += 1) await asAdmin('DELETE', `/api/admin/users/${other}`)
  const { percentile } = (await send('GET', '/api/social/stats')).body.data
  expect(percentile).toBeLessThanOrEqual(100)

  // 500 points are more than level 1 needs. Progress must stop at 100 and the missing points at 0
  // instead of going beyond.
  const corrected = { total_xp: 500, current_level: 1, coins: 0 }
  await asAdmin('PUT', `/api/admin/experience/users/${id}`, corrected)
  expect((await send('GET', '/api/experience')).body.data).toMatchObject({
    current_level: 1,
    progress_to_next_level: 100,
    level_info: { xp_needed_for_next_level: 0 },
  })
  const { completed_lessons, total_lessons } = await asAdmin('GET', '/api/admin/statistics/system')
  expect(completed_lessons).toBeLessThanOrEqual(total_lessons)
})
