import { beforeEach, expect, test, vi } from 'vitest'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { courseService } from './courseService'
import { emptyDatabase } from './db'
import { recordLesson, sendUnsent } from './lessonSender'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('learner')
  await emptyDatabase()
})

const lessonIn = async (answer: ReturnType<typeof courseService.getById>, place: number) =>
  (await answer).data!.units![0]!.topics![0]!.lessons![place]!.lesson_progresses![0]

const fromElsewhere = () => {
  const page = () => new Response('<html>Sign in to our Wi-Fi</html>', { status: 403 })
  return vi.spyOn(server.app, 'fetch').mockImplementation(page)
}

test.each([
  ['found no network', () => server.goOffline()],
  ['only lost its answer', () => server.loseResponses()],
  ['was answered by a page in the server’s place', fromElsewhere],
])('a lesson that %s counts once, with all its time', async (_name, spoil) => {
  await courseService.getById(1)
  const { id: user_id } = currentUser()!
  const lesson = { user_id, lesson_id: 1, completed: 1 } as const
  const line = spoil()
  await recordLesson({ ...lesson, study_time: 40 })
  await recordLesson({ ...lesson, study_time: 7 })
  line.mockRestore()
  // The first 95 seconds were there before.
  expect(await lessonIn(courseService.getById(1, { force: true }), 0)).toMatchObject({
    study_time: 142,
  })
  await sendUnsent(user_id)
  expect(localStorage.getItem('unsent_progress')).toBe('[]')
  expect(await lessonIn(courseService.getById(1, { force: true }), 0)).toMatchObject({
    study_time: 142,
  })
})
