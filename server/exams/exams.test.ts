/*
 * Sends requests to the real app over a store in memory, and checks how exams are started, graded,
 * completed and deleted. One store and one app serve every test, and each test that takes an exam
 * registers its own learners, so that attempts don't mix. Rows that one test adds to an exam stay
 * there for the next, and the last test empties the exam tables, so it has to come last.
 */
import { expect, it } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import { addQuestion } from './firstExams'
import { type ExamOption, examTables, newExam, optionsOf, questionsOf } from './records'

const store = openStore(':memory:')
const app = createApp(store)

/**
 * Registers an account and returns a function that sends requests with its token. The random email
 * lets one test register several learners.
 */
async function newLearner() {
  const account = { name: 'A', email: `${crypto.randomUUID()}@example.com`, password: 'password' }
  const response = await app.request('/api/register', {
    method: 'POST',
    body: JSON.stringify(account),
  })
  const { token } = (await response.json()) as { token: string }
  return async (method: string, path: string, body?: object) => {
    // Paths are relative to the exams API, except those under `/local/`.
    const url = path.startsWith('/local/') ? path : `/api/exams${path}`
    const response = await app.request(url, {
      method,
      headers: { Authorization: `Bearer ${token}` },
      body: body instanceof FormData ? body : JSON.stringify(body),
    })
    return { status: response.status, ...(await response.json()) }
  }
}

const ids = (options: ExamOption[]) => options.map(({ id }) => id)

/** Returns a correct and a wrong answer to a question of exam 1. */
function answersTo(id: number, type: string): [right: object, wrong: object] {
  const options = optionsOf(store, id)
  const of = (content: string) => options.find((option) => option.content === content)!.id
  const right = options.filter((option) => option.is_correct)
  const wrong = options.filter((option) => !option.is_correct)
  // The right id is sent as text and the wrong one as a number, because grading has to accept both
  // forms.
  const choice: [object, object] = [
    { selected_options: ids(right).map(String) },
    { selected_options: ids(wrong).slice(0, 1) },
  ]
  if (type === 'fill_blank') return [{ user_answer: ' Morning ' }, { user_answer: 'Good morning' }]
  if (type === 'sentence_reorder') {
    const order = ['Nice', 'to', 'meet', 'you,', 'Anna.', 'I', 'am', 'Minh.'].map(of)
    return [{ selected_options: order }, { selected_options: order.toReversed() }]
  }
  if (type !== 'word_definition_matching') return choice
  // Both answers share two correct pairs, so one wrong pair must be enough to fail the question.
  const pairs = { [of('morning')]: of('buổi sáng'), [of('name')]: of('tên') }
  const last = of('meet')
  return [
    { matches: { ...pairs, [last]: String(of('gặp')) } },
    { matches: { ...pairs, [last]: of('tên') } },
  ]
}

it('grades every type of question and counts only the latest answer to each', async () => {
  const send = await newLearner()
  const { data: attempt } = await send('POST', '/1/start')
  expect((await send('POST', '/1/start')).data.id).toBe(attempt.id)
  const answer = (question: number, body: object) =>
    send('POST', `/attempts/${attempt.id}/questions/${question}/answer`, body)

  for (const { id, type } of questionsOf(store, 1)) {
    if (type === 'read_aloud') continue
    const [right, wrong] = answersTo(id, type)
    // The wrong answer goes first and the right one replaces it, which is why the results below
    // hold 6 answers and not 12.
    expect((await answer(id, wrong)).data.is_correct, `${type}, wrong`).toBe(false)
    expect((await answer(id, right)).data.is_correct, `${type}, right`).toBe(true)
  }
  expect((await answer(8, {})).status, 'a question of another exam').toBe(404)

  const { data: result } = await send('POST', `/attempts/${attempt.id}/complete`)
  // Six of seven points: 6 / 7 is rounded to 85.7 percent, which is above the passing score of 70.
  // The skipped spoken question still counts in `max_score`.
  expect(result).toMatchObject({ score: 6, max_score: 7, score_percentage: 85.7, is_passed: true })
  expect((await answer(1, {})).status).toBe(409)
  expect((await send('POST', `/attempts/${attempt.id}/complete`)).data).toEqual(result)
  expect((await send('GET', `/attempts/${attempt.id}/results`)).data.answers).toHaveLength(6)
  expect((await send('GET', '/1')).data.attempts).toEqual([result])

  const other = await newLearner()
  expect((await other('GET', `/attempts/${attempt.id}/results`)).status).toBe(404)
  expect((await other('GET', '/1')).data.attempts).toEqual([])
})

it('counts at most an hour for an exam without a time limit', async () => {
  const send = await newLearner()
  const { data: attempt } = await send('POST', '/2/start')
  // Moves the start far back, so that the time since then exceeds the cap of 3600 seconds.
  examTables(store).attempts.update(attempt.id, { started_at: '2026-01-01T00:00:00Z' })
  const { data: result } = await send('POST', `/attempts/${attempt.id}/complete`)
  expect(result.time_spent).toBe(3600)
})

it('accepts every correct answer, and never offers the words of a sentence in the correct order', async () => {
  const send = await newLearner()
  const { data: attempt } = await send('POST', '/1/start')
  const [gap] = questionsOf(store, 1)
  // The gap question is seeded without options, so this one becomes a second accepted answer
  // beside the missing word.
  const further = { content: "It's night", content_type: 'text', is_correct: true, order: 1 }
  examTables(store).options.insert({ ...further, question_id: gap!.id, metadata: {} })
  for (const [user_answer, is_correct] of [
    ['morning', true],
    ['it’s night', true],
    ['its night', false],
  ] as const) {
    const path = `/attempts/${attempt.id}/questions/${gap!.id}/answer`
    expect((await send('POST', path, { user_answer })).data, user_answer).toMatchObject({
      is_correct,
    })
  }

  const { id: exam_id } = examTables(store).exams.insert(newExam({ title: 'Two words' }))
  // Two words have just two orders, so a plain shuffle would be expected to give the correct one
  // in some of the eight attempts below.
  addQuestion(store, exam_id, 1, {
    type: 'sentence_reorder',
    content: 'Chào buổi sáng',
    metadata: { original_sentence: 'Good morning' },
    options: [{ content: 'Good' }, { content: 'morning' }],
  })
  for (let i = 0; i < 8; i += 1) {
    const { id } = (await send('POST', `/${exam_id}/start`)).data
    const { questions } = (await send('GET', `/attempts/${id}/questions`)).data
    expect(questions[0].options).toMatchObject([{ content: 'morning' }, { content: 'Good' }])
    // Without this, the next start would return the same attempt, with the same order of words.
    await send('POST', `/attempts/${id}/complete`)
  }
})

it('scores a spoken answer and stores the recording', async () => {
  const send = await newLearner()
  const { data: attempt } = await send('POST', '/1/start')
  const { id, content } = questionsOf(store, 1).at(-1)!
  const say = async (score: number, hypothesis: string) => {
    // Sets the score and the recognized text for this sentence first, since the answer that
    // follows is graded with them.
    const script = { reference_text: content, result: { score, hypothesis } }
    await send('POST', '/local/scores', script)
    const form = new FormData()
    form.set('audio_answer', new File(['sound'], 'recording.wav', { type: 'audio/wav' }))
    return (await send('POST', `/attempts/${attempt.id}/questions/${id}/answer`, form)).data
  }
  const good = await say(90, 'I come from Hanoi')
  // A score of 90 gives a fluency of 0.9, and every word was heard: (0.9 + 1) / 2 = 0.95.
  expect(good).toMatchObject({
    is_correct: true,
    metadata: { pronunciation_score: { overall: 0.95, accuracy: 1, problem_sounds: [] } },
  })
  expect(await (await app.request(good.audio_answer_path)).text()).toBe('sound')
  // Two of four words are missing: (0.3 + 0.5) / 2 = 0.4, below the 0.6 that a correct answer
  // needs.
  expect(await say(30, 'I come')).toMatchObject({
    is_correct: false,
    metadata: { pronunciation_score: { problem_sounds: ['from', 'hanoi'] } },
  })
})

it('deletes an exam with its questions, options, attempts and answers', () => {
  const tables = examTables(store)
  // Only exams are removed here. Rows of the other tables have to go with the exam that they
  // belong to.
  for (const exam of tables.exams.all()) tables.exams.remove(exam.id)
  for (const table of Object.values(tables)) expect(table.all()).toEqual([])
})
