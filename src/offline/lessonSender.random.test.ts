/*
 * Plays random sequences of finished lessons, course openings and answered or lost requests
 * against a simulated server that adds up study time. Requests stay pending until a later event
 * ends them, so events can overlap in many orders. After each group, the device's copy must show
 * finished lessons as completed. Once everything waiting has been sent, the server's totals must
 * equal the time spent.
 */
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setUser } from '@/session/user'
import { respondWith } from '@/testing/responses'
import { courseService } from './courseService'
import { clearDatabase } from './db'
import { saveLessonResult, sendUnsentLessons } from './lessonSender'

const user_id = 1

beforeEach(() => {
  // `setImmediate` stays real, because the steps below wait with it while the faked timers stand
  // still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  for (const name of ['error', 'warn'] as const)
    vi.spyOn(console, name).mockImplementation(() => {})
  setUser({ id: user_id } as never)
})
afterEach(() => void vi.useRealTimers())

const eventNames = [
  ...(['finish', 'finish', 'send', 'open course', 'response', 'response'] as const),
  ...(['lost request', 'lost response'] as const),
]
/** An event, and a number that chooses a lesson or one of the running requests. */
type Step = [name: (typeof eventNames)[number], pick: number]

/** Lets requests and the database go on until all of them wait for a response. */
async function settle() {
  for (let i = 0; i < 30; i++) await new Promise(setImmediate)
  vi.advanceTimersByTime(100) // The device stores responses when the browser is idle.
  for (let i = 0; i < 30; i++) await new Promise(setImmediate)
}

interface Request {
  /** The server handles the request. */
  arrive: () => Response
  /**
   * Separate from `arrive`, so that a request can reach the server while the device sees only an
   * error.
   */
  resolve: (response: Response) => void
  reject: (error: Error) => void
}

/** Plays events. Those of one group follow each other before the device's database has responded. */
async function play(groups: Step[][]) {
  localStorage.clear()
  await clearDatabase()
  let lastSending: Promise<unknown> = Promise.resolve()
  // Stands in for the browser's locks: each callback starts only after the previous one has ended.
  const request = (_name: string, send: () => Promise<unknown>) =>
    (lastSending = lastSending.then(send))
  vi.spyOn(navigator, 'locks', 'get').mockReturnValue({ request } as never)
  /** The study time of each lesson, as the learner has spent it and as the server has counted it. */
  const spent = [0, 0]
  const counted = [0, 0]
  const requests: Request[] = []
  respondWith(async (request) => {
    const progress = request.method === 'POST' && Object.fromEntries(await request.formData())
    const arrive = () => {
      // Repeated requests are added again, so a lesson sent twice with its time makes `counted`
      // exceed `spent`.
      if (progress) counted[Number(progress.lesson_id)]! += Number(progress.study_time)
      const lessons = counted.map((study_time, id) => ({
        id,
        lesson_progresses: study_time ? [{ study_time, completed: true }] : [],
      }))
      return Response.json({ data: { id: 1, units: [{ topics: [{ lessons }] }] } })
    }
    return new Promise((resolve, reject) => requests.push({ arrive, resolve, reject }))
  })
  // With 3 running requests, a pick of 7 ends the one at index 1. With none, the index is NaN and
  // `splice` removes nothing.
  const end = (pick: number, endRequest: (request: Request) => void) =>
    requests.splice(pick % requests.length, 1).forEach(endRequest)
  const fetchCourse = () => void courseService.getById(1, { force: true }).catch(() => {})
  const actions: Record<Step[0], (pick: number) => unknown> = {
    // A pick of 5 finishes lesson 1 after 15 seconds. The clock moves on by at least 10 seconds,
    // so no two lessons of a run share a `finished_at`.
    finish(pick) {
      const lesson_id = pick % 2
      const study_time = 10 + pick
      vi.setSystemTime(Date.now() + study_time * 1000)
      spent[lesson_id]! += study_time
      return saveLessonResult({ user_id, lesson_id, study_time, completed: 1 })
    },
    send: () => sendUnsentLessons(user_id),
    'open course': fetchCourse,
    response: (pick) => end(pick, ({ arrive, resolve }) => resolve(arrive())),
    'lost request': (pick) => end(pick, ({ reject }) => reject(new Error())),
    'lost response': (pick) =>
      end(pick, ({ arrive, reject }) => {
        arrive()
        reject(new Error())
      }),
  }
  const run = async (...group: Step[]) => {
    for (const [name, pick] of group) {
      // Not awaited, because a save ends only after a response, which is a later event.
      void actions[name](pick)
      await new Promise(setImmediate)
    }
    await settle()
  }
  const expectCourse = async (expected: (lesson: number) => object) => {
    const { data } = await courseService.getById(1, { strategy: 'cache-only' })
    const lessons = data!.units![0]!.topics![0]!.lessons!
    lessons.forEach(({ lesson_progresses }, id) => {
      if (spent[id]) expect(lesson_progresses![0]).toMatchObject(expected(id))
    })
  }

  // Gives the device a copy of the course before the first lesson is finished.
  await run(['open course', 0])
  await run(['response', 0])
  for (const group of groups) {
    await run(...group)
    await expectCourse(() => ({ completed: true }))
  }
  const isWaiting = () => requests.length > 0 || localStorage.getItem('unsent_progress') !== '[]'
  // Without a finished lesson, the storage key is null rather than '[]', and the loop would use up
  // all its rounds.
  if (groups.flat().some(([name]) => name === 'finish')) {
    for (let i = 0; i < 300 && isWaiting(); i++)
      await run([requests.length ? 'response' : 'send', 0])
  }
  expect(counted).toEqual(spent)
  await run(['open course', 0])
  await run(['response', 0])
  await expectCourse((id) => ({ study_time: spent[id] }))
}

test('counts each finished lesson at once on the device, and once on the server', async () => {
  const step = fc.tuple(fc.constantFrom(...eventNames), fc.nat(99))
  const groups = fc.array(fc.array(step, { minLength: 1, maxLength: 3 }), { maxLength: 8 })
  await fc.assert(fc.asyncProperty(groups, play), { numRuns: 100 })
})
