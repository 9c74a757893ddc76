/*
 * Tests saving and sending lessons against a local server whose connection can be broken, delayed
 * or made to answer with errors. Each test starts signed in as the learner with an empty offline
 * database. The checks compare the server's requests, the local storage and the course's study
 * time, which starts at 95 seconds for lesson 1.
 */
import { renderHook } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { useCourseCacheUpdates } from './courseHooks'
import { courseService } from './courseService'
import { clearDatabase } from './db'
import { addUnsentLesson, getUnsentLessons } from './lessonProgress'
import { saveLessonResult, sendUnsentLessons } from './lessonSender'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  await clearDatabase()
})

/**
 * `place` is the position in the topic, not the lesson's id: lesson 1 is at place 0.
 */
const getLessonProgress = async (
  request: ReturnType<typeof courseService.getById>,
  place: number,
) => (await request).data!.units![0]!.topics![0]!.lessons![place]!.lesson_progresses![0]

/**
 * The sender drops a lesson that the server refuses with 403, but this page doesn't come from the
 * server, so the lesson has to stay stored. Each call creates a new response, because a body can
 * be read only once.
 */
const respondWithLoginPage = () => {
  const page = () => new Response('<html>Sign in to our Wi-Fi</html>', { status: 403 })
  return vi.spyOn(server.app, 'fetch').mockImplementation(page)
}

test.each([
  ['has no network', () => server.goOffline()],
  ['loses only its response', () => server.loseResponses()],
  ['gets a Wi-Fi network’s sign-in page as its response', respondWithLoginPage],
])(
  'records a lesson once, with all its study time, when its request %s',
  async (_name, breakConnection) => {
    // Puts the course, with its 95 seconds, into the offline copy. The 30 seconds added next
    // belong to the 40 of the first result, so the total must be 95 + 40 + 7 = 142, not 172.
    await courseService.getById(1)
    // Flashcards add the time to the offline copy while the lesson is still running.
    await renderHook(useCourseCacheUpdates).result.current.updateStudyTime(1, 1, 30)
    const { id: user_id } = currentUser()!
    const lesson = { user_id, lesson_id: 1, completed: 1 } as const
    const brokenConnection = breakConnection()
    await saveLessonResult({ ...lesson, study_time: 40 })
    await saveLessonResult({ ...lesson, study_time: 7 })
    brokenConnection.mockRestore()
    // The server had already counted 95 seconds.
    expect(await getLessonProgress(courseService.getById(1, { force: true }), 0)).toMatchObject({
      study_time: 142,
    })
    // If the server's total is still 95, the first lesson is sent with its 40 seconds. If it has
    // grown to 135, the lesson is sent with 0.
    await sendUnsentLessons(user_id)
    expect(localStorage.getItem('unsent_progress')).toBe('[]')
    expect(await getLessonProgress(courseService.getById(1, { force: true }), 0)).toMatchObject({
      study_time: 142,
    })
  },
)

test('never records a waiting lesson for the next user, and sends all its study time after its learner has signed in again', async () => {
  await courseService.getById(1)
  const { id: user_id } = currentUser()!
  const offline = server.goOffline()
  await saveLessonResult({ user_id, lesson_id: 1, study_time: 40, completed: 1 })
  offline.mockRestore()

  // Holds the sender at its question for the server's study time, so that the user changes between
  // the start of sending and the lesson's request. The token read at the start then no longer
  // matches, and the lesson stays stored.
  const releaseCourse = server.holdResponses('/courses/1')
  const sending = sendUnsentLessons(user_id)
  await signInAs('admin')
  await clearDatabase() // as at each user change
  // Forgets the earlier requests, so that the check below sees only those made after the user
  // change.
  server.requests.length = 0
  await releaseCourse()
  await sending
  expect(server.requests.filter(({ path }) => path === '/lessons-progress')).toEqual([])

  await signInAs('learner')
  await sendUnsentLessons(user_id)
  expect(await getLessonProgress(courseService.getById(1), 0)).toMatchObject({ study_time: 135 })
})

const getSentTimes = () => server.requests.filter(({ path }) => path === '/lessons-progress').length

test('sends a lesson once if the browser refuses locks', async () => {
  const request = () => Promise.reject(new DOMException('Denied', 'SecurityError'))
  vi.spyOn(navigator, 'locks', 'get').mockReturnValue({ request } as never)
  const { id: user_id } = currentUser()!
  const saving = saveLessonResult({ user_id, lesson_id: 1, study_time: 40, completed: 1 })
  // The refused lock makes both calls send without one. They still run one after the other in this
  // tab, so the second finds no lesson left.
  await Promise.all([saving, sendUnsentLessons(user_id)])
  expect(getSentTimes()).toBe(1)
})

test('sends a lesson although the offline copies never respond', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // This promise never settles, so only the limit of 2000 milliseconds can let the sending begin.
  vi.spyOn(courseService, 'rememberLesson').mockReturnValue(new Promise(() => {}))
  const { id: user_id } = currentUser()!
  const saving = saveLessonResult({ user_id, lesson_id: 1, study_time: 40, completed: 1 })
  await vi.advanceTimersByTimeAsync(2000)
  expect(await saving).toMatchObject({ lesson: { id: 1 } })
})

test('keeps the second of two results of one lesson that an earlier version of the client has stored', async () => {
  const { id: user_id } = currentUser()!
  const lesson = { user_id, lesson_id: 1, completed: 1, study_time: 40 }
  // Neither entry has a `finished_at`, so they are told apart by their positions, '0' and '1'.
  // Otherwise, removing the first would remove both.
  localStorage.setItem('unsent_progress', JSON.stringify([lesson, lesson]))
  const { fetch } = server.app
  // The first request reaches the real handler, and later ones get 429. That code doesn't count as
  // a refusal, so the second lesson stays.
  server.replaceResponse('/lessons-progress', 429).mockImplementationOnce(fetch)
  await sendUnsentLessons(user_id)
  expect(getUnsentLessons(user_id)).toMatchObject([lesson])
})

test('keeps as many waiting lessons for the next start as the full storage can hold', () => {
  const { setItem } = localStorage
  vi.spyOn(localStorage, 'setItem').mockImplementation(function (this: Storage, key, value) {
    // A stored lesson takes 98 characters here. Three take 298 with brackets and commas, and four
    // would take 397.
    if (value.length > 350) throw new DOMException('Full', 'QuotaExceededError')
    setItem.call(this, key, value)
  })
  const lesson = { user_id: 1, study_time: 40, completed: 1 } as const
  for (const lesson_id of [1, 2, 3, 4, 5]) addUnsentLesson({ ...lesson, lesson_id })
  // All five remain readable until the page closes, while local storage itself holds only the
  // first three.
  expect(getUnsentLessons(1)).toHaveLength(5)
  expect(JSON.parse(localStorage.getItem('unsent_progress')!)).toHaveLength(3)
})

test('creates no shorter lists of waiting lessons while the storage has room', () => {
  const stringify = vi.spyOn(JSON, 'stringify')
  addUnsentLesson({ user_id: 1, lesson_id: 1, study_time: 40, completed: 1 })
  // With one lesson, the only shorter list is the empty one, so stringifying `[]` would show that
  // it was created needlessly.
  expect(stringify).not.toHaveBeenCalledWith([])
})
