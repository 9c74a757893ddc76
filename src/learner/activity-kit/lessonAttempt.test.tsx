import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import { Link, Route, Routes } from 'react-router'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Lesson } from '@/records/course'
import { courseService } from '@/offline/courseService'
import { sendUnsent } from '@/offline/lessonSender'
import { currentUser } from '@/session/user'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { seeToast } from '@/testing/toasts'
import { LessonCompletionScreen } from './LessonCompletionScreen'
import { useLessonAttempt } from './lessonAttempt'
import { lessonPage } from './lessonPage'

const Activity = lessonPage(() => {
  const lesson = useLessonAttempt()
  return lesson.stage === 'finished' ? (
    <>
      <Link to="/lessons">Leave</Link>
      <LessonCompletionScreen onRetry={lesson.restart} onNext={lesson.goToNextLesson} />
    </>
  ) : (
    <button type="button" onClick={() => void lesson.finish()}>
      Finish
    </button>
  )
})

const finishedLesson: Lesson = { id: 7, topic_id: 1, name: 'Greetings', type: 'writing' }
const nextLesson: Lesson = { ...finishedLesson, id: 40, order: 2, thumbnail: 'a.png' }

let posts: Record<string, unknown>[]
let respondToPost: () => Response | Promise<Response>
let respondToNextLesson: () => Response | Promise<Response>

beforeEach(async () => {
  const { app } = connectLocalServer()
  await signInAs('learner')
  posts = []
  respondToPost = () => Response.json({ data: finishedLesson })
  respondToNextLesson = () => Response.json({ data: null })
  const originalFetch = app.fetch.bind(app)
  vi.spyOn(app, 'fetch').mockImplementation(async (request) => {
    const { pathname } = new URL(request.url)
    if (pathname.includes('/next-lesson/')) return respondToNextLesson()
    if (pathname !== '/api/lessons-progress') return originalFetch(request)
    posts.push(Object.fromEntries(await request.formData()))
    return respondToPost()
  })
})

async function open(address: string) {
  const user = renderAt(
    address,
    <Routes>
      <Route path="/writing/:writingId" element={<Activity />} />
      <Route path="*" element={<p>Elsewhere</p>} />
    </Routes>,
  )
  await waitFor(() => expect(currentUser()).not.toBeNull())
  return user
}

/** Lets study time pass at once. */
function mockStudyTime() {
  let now = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now)
  onTestFinished(() => clock.mockRestore())
  return (seconds: number) => void (now += seconds * 1000)
}

const button = (name: string) => screen.findByRole('button', { name })

test('an attempt is recorded once, and a retry again', async () => {
  const passStudyTime = mockStudyTime()
  const user = await open('/writing/3?lesson=7')
  passStudyTime(65.9)
  const pendingResponse = createDeferred<Response>()
  respondToPost = () => pendingResponse.promise
  await user.dblClick(await button('Finish'))
  expect(screen.getByText('Finish')).toBeVisible()
  await act(async () => pendingResponse.resolve(Response.json({ data: finishedLesson })))
  respondToPost = () => Response.json({ data: finishedLesson })
  await user.click(await button('Học lại'))
  expect(currentUser()?.recently_accessed_lesson).toEqual(finishedLesson)
  passStudyTime(3)
  await user.click(await button('Finish'))
  await button('Học lại')
  const post = { user_id: String(currentUser()!.id), lesson_id: '7', completed: '1' }
  expect(posts).toEqual([
    { ...post, study_time: '65' },
    { ...post, study_time: '3' },
  ])
})

test('while the page is hidden, only time with sound is study', async () => {
  const passStudyTime = mockStudyTime()
  const hide = (isHidden: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
    fireEvent(document, new Event('visibilitychange'))
  }
  const player = document.body.appendChild(document.createElement('audio'))
  onTestFinished(() => player.remove())
  const isPaused = vi.spyOn(player, 'paused', 'get').mockReturnValue(false)
  const user = await open('/writing/3?lesson=7')
  passStudyTime(5)
  hide(true)
  passStudyTime(60)
  isPaused.mockReturnValue(true)
  fireEvent.pause(player)
  passStudyTime(9 * 60 * 60)
  hide(false)
  passStudyTime(2)
  await user.click(await button('Finish'))
  await button('Học lại')
  expect(posts.map(({ study_time }) => study_time)).toEqual(['67'])
})

/** The course on the device, and a lesson of it that nobody has done. */
async function openCourse() {
  const { data: course } = await courseService.getById(1, { force: true })
  const lessons = course!.units!.flatMap(({ topics }) => topics!.flatMap((topic) => topic.lessons!))
  const { id } = lessons.find((lesson) => !lesson.lesson_progresses?.length)!
  return { id, progress: course!.progress! }
}

test('a recorded lesson reads as done in the course on the device, with the time of each attempt', async () => {
  const { id, progress } = await openCourse()
  const passStudyTime = mockStudyTime()
  const user = await open(`/writing/3?lesson=${id}`)
  for (const seconds of [60, 30]) {
    passStudyTime(seconds)
    await user.click(await button('Finish'))
    await user.click(await button('Học lại'))
  }
  await waitFor(async () => {
    const { data } = await courseService.getById(1, { strategy: 'cache-only' })
    expect(data?.progress).toMatchObject({
      completed_lessons_count: progress.completed_lessons_count + 1,
      total_study_time: String(Number(progress.total_study_time) + 90),
    })
  })
})

test('a lesson that could not be recorded ends all the same', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  respondToPost = () => Response.json({}, { status: 500 })
  const user = await open('/writing/3?lesson=7')
  await user.click(await button('Finish'))
  await button('Học tiếp')
  expect(logged.mock.calls.map(([text]) => text)).toContain('Error creating lesson progress:')
})

test('on a line that hangs a lesson ends after some seconds, and is recorded when it can be', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const pendingResponse = createDeferred<Response>()
  respondToPost = () => pendingResponse.promise
  const user = await open('/writing/3?lesson=7')
  await user.click(await button('Finish'))
  await waitFor(() => expect(posts).toHaveLength(1))
  await act(() => vi.advanceTimersByTimeAsync(5000))
  await button('Học tiếp')
  await seeToast(/Bài học đã lưu trên máy/)
  await act(async () => pendingResponse.resolve(Response.json({ data: finishedLesson })))
  await waitFor(() => expect(currentUser()?.recently_accessed_lesson).toEqual(finishedLesson))
})

test.each([
  ['on a line that hangs', () => vi.advanceTimersByTimeAsync(5000)],
  ['without a network', async (line) => line.reject(new TypeError('Failed to fetch'))],
] satisfies [string, (line: ReturnType<typeof createDeferred<Response>>) => Promise<unknown>][])(
  'a lesson finished %s, and refused later, is open again on the device',
  async (_name, end) => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
    onTestFinished(() => void vi.useRealTimers())
    const { id, progress } = await openCourse()
    const seeDone = (lessons: number) =>
      waitFor(async () => {
        const { data } = await courseService.getById(1, { strategy: 'cache-only' })
        expect(data?.progress?.completed_lessons_count).toBe(
          progress.completed_lessons_count + lessons,
        )
      })
    const pendingResponse = createDeferred<Response>()
    respondToPost = () => pendingResponse.promise
    const user = await open(`/writing/3?lesson=${id}`)
    await user.click(await button('Finish'))
    await waitFor(() => expect(posts).toHaveLength(1))
    await act(async () => {
      await end(pendingResponse)
    })
    await button('Học tiếp')
    await seeDone(1)

    const refusal = () => Response.json({}, { status: 422 })
    respondToPost = refusal
    pendingResponse.resolve(refusal())
    await sendUnsent(currentUser()!.id)
    await seeDone(0)
  },
)

test.each([
  ['finished without a network keeps its study time', false, '65'],
  ['whose answer got lost adds no study time again', true, '0'],
])('a lesson %s, waits for its learner and is sent once', async (_name, isOnline, study_time) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  respondToPost = () => Promise.reject(new TypeError('Failed to fetch'))
  const passStudyTime = mockStudyTime()
  const user = await open('/writing/3?lesson=7')
  passStudyTime(65)
  await user.click(await button('Finish'))
  await button('Học tiếp')
  const { id } = currentUser()!
  await sendUnsent(id)
  network.mockReturnValue(true)
  respondToPost = () => Response.json({ data: finishedLesson })
  await sendUnsent(id + 1)
  expect(posts).toHaveLength(2)
  await Promise.all([sendUnsent(id), sendUnsent(id)])
  const seconds = posts.map((post) => post.study_time)
  expect(seconds.slice(0, 3)).toEqual(['65', study_time, study_time])
  expect(localStorage.getItem('unsent_progress')).toBe('[]')
})

test('lessons that wait stay where they are once somebody else signs in', async () => {
  const { id: user_id } = currentUser()!
  const lessons = [1, 2].map((lesson_id) => ({ user_id, lesson_id, study_time: 9, completed: 1 }))
  localStorage.setItem('unsent_progress', JSON.stringify(lessons))
  respondToPost = async () => {
    await signInAs('admin')
    return Response.json({ data: finishedLesson })
  }
  await sendUnsent(user_id)
  expect(posts.map(({ lesson_id }) => lesson_id)).toEqual(['1'])
  expect(JSON.parse(localStorage.getItem('unsent_progress')!)).toEqual([lessons[1]])
})

test('an activity without a lesson records nothing and leads back to the lessons', async () => {
  const user = await open('/writing/3')
  await user.click(await button('Finish'))
  await user.click(await button('Học tiếp'))
  expect(currentAddress()).toBe('/lessons')
  expect(posts).toEqual([])
})

const { thumbnail: _, ...lessonWithoutContent } = nextLesson
test.each([
  ['a list', { listening_exercises: [{ id: 12 }] }, '/writing/12?lesson=40&same_lesson=true'],
  ['a record', { type: 'exam', exam: { id: 5 }, exams: [] }, '/exams/5?lesson=40&same_lesson=true'],
  ['a type without a page', { type: 'quick' }, '/lessons'],
  ['a type from tomorrow', { type: 'dance' }, '/lessons'],
  [
    'no content yet',
    { type: 'task', task: null, tasks: [] },
    '/writing/3?lesson=7&same_lesson=true',
  ],
  ['no trace of content', { type: 'task' }, '/lessons'],
])('the next lesson with %s', async (_name, content, address) => {
  respondToNextLesson = () => Response.json({ data: { ...lessonWithoutContent, ...content } })
  const user = await open('/writing/3?lesson=7&same_lesson=true')
  await user.click(await button('Finish'))
  const entries = window.history.length
  await user.click(await button('Học tiếp'))
  await waitFor(() => expect(currentAddress()).toBe(address))
  // "Back" must not lead to the finished activity.
  if (address.includes('=40')) expect(window.history.length).toBe(entries)
  // The same page starts afresh with its next lesson.
  if (address.startsWith('/writing')) await button('Finish')
  expect(currentUser()?.recently_accessed_lesson).toMatchObject({ id: 40, order: 2 })
})

test('an answer that comes after the learner has left takes them nowhere', async () => {
  const pendingResponse = createDeferred<Response>()
  respondToNextLesson = () => pendingResponse.promise
  const user = await open('/writing/3?lesson=7')
  await user.click(await button('Finish'))
  await user.click(await button('Học tiếp'))
  await user.click(screen.getByText('Leave'))
  await act(async () =>
    pendingResponse.resolve(
      Response.json({ data: { ...nextLesson, listening_exercise: { id: 12 } } }),
    ),
  )
  expect(currentAddress()).toBe('/lessons')
})
