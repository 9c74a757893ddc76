import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { UserEvent } from '@testing-library/user-event'
import { Link, MemoryRouter, Route, Routes } from 'react-router'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Course } from '@/records/course'
import { courseService } from '@/offline/courseService'
import { AuthProvider } from '@/session/AuthProvider'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import CourseDetailPage from './CourseDetailPage'
import { CourseList } from './CourseList'
import { enrollCourse } from './service'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const travel: Course = { id: 2, slug: 'travel', name: 'On the Road' }
const office: Course = { id: 4, slug: 'office', name: 'At the Office' }

async function open(courses = [travel]) {
  const user = renderAt(
    '/courses',
    <>
      <Link to="/review">Review</Link>
      <Link to="/lessons">Lessons</Link>
      <Routes>
        <Route path="/courses" element={<CourseList courses={courses} />} />
        <Route path="/lessons" element={<CourseDetailPage />} />
        <Route path="*" element={<p>Elsewhere</p>} />
      </Routes>
    </>,
  )
  await waitFor(() => expect(currentUser()).not.toBeNull())
  return user
}
const findStartButton = async () =>
  (await screen.findAllByRole('button', { name: 'Bắt đầu học' }))[0]!

test.each([
  [401, 'Mật khẩu không chính xác'],
  [500, 'Không thể đăng ký khóa học. Vui lòng thử lại.'],
])('shows an error on the card when enrolment fails with status %i', async (status, text) => {
  server.replaceResponse('/courses/2/enroll', status)
  const user = await open()
  await user.click(await findStartButton())
  expect(await screen.findByRole('alert')).toHaveTextContent(text)
  expect(currentAddress()).toBe('/courses')
})

test('shows the enrolment and the favorite when only the responses to these requests were lost', async () => {
  server.loseResponses()
  const user = await open()
  await user.click(await screen.findByRole('button', { name: 'Thêm vào yêu thích' }))
  await screen.findByRole('button', { name: 'Bỏ yêu thích' })
  await user.click(await findStartButton())
  await waitFor(() => expect(currentAddress()).toBe('/lessons'))
  expect(currentUser()).toMatchObject({ course_active: 2 })
})

test('shows an error and enables the buttons again when the check after a lost response hangs', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const user = await open()
  server.loseResponses()
  server.holdResponses('/courses?ids=2')
  const expectFailure = async (name: string, text: string) => {
    const button = await screen.findByRole('button', { name })
    await user.click(button)
    expect(button).toBeDisabled()
    await act(() => vi.advanceTimersByTimeAsync(5000))
    expect(await screen.findByText(text, { exact: false })).toHaveRole('alert')
    expect(button).toBeEnabled()
  }
  await expectFailure('Thêm vào yêu thích', 'Có lỗi xảy ra')
  await expectFailure('Bắt đầu học', 'Không thể đăng ký khóa học')
})

test('asks for a password before it sends one, and can show what is typed', async () => {
  const user = await open([{ ...travel, has_password: true }])
  await user.click(await findStartButton())
  const confirm = await screen.findByRole('button', { name: 'Xác nhận' })
  server.requests.length = 0
  await user.click(confirm)
  expect(await screen.findByText('Vui lòng nhập mật khẩu')).toBeVisible()
  expect(server.requests).toEqual([])
  const field = screen.getByPlaceholderText('Nhập mật khẩu khóa học')
  expect(field).toHaveAttribute('type', 'password')
  await user.click(screen.getByRole('button', { name: 'Mật khẩu' }))
  expect(field).toHaveAttribute('type', 'text')
  await user.click(screen.getByRole('button', { name: 'Hủy' }))
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('opens the lessons if the learner is already enrolled on the server', async () => {
  await enrollCourse(2, {})
  const user = await open()
  await user.click(await findStartButton())
  await waitFor(() => expect(currentAddress()).toBe('/lessons'))
})

/** Presses "Bắt đầu học", does something else, and only then receives the response. */
async function enrollWhile(
  doSomethingElse: (user: UserEvent) => Promise<unknown>,
  courses?: Course[],
) {
  const release = server.holdResponses('/enroll')
  const user = await open(courses)
  await user.click(await findStartButton())
  await doSomethingElse(user)
  await release()
}
const pressLink = (name: string) => (user: UserEvent) => user.click(screen.getByText(name))
const getActivatedCourses = () =>
  server.requests.flatMap(({ path }) => /^\/course-active\/(.+)/.exec(path)?.[1] ?? [])

test.each([
  ['leaves the catalogue', pressLink('Review'), '/review'],
  [
    'opens a topic of the active course',
    async (user: UserEvent) => {
      await pressLink('Lessons')(user)
      await user.click((await screen.findAllByRole('button', { expanded: false }))[0]!)
    },
    '/lessons',
  ],
])(
  'keeps the active course and the page of a learner who %s before the enrolment succeeds',
  async (_, goOn, address) => {
    await enrollWhile(goOn)
    await waitFor(() => expect(getActivatedCourses()).toEqual(['1']))
    expect(currentUser()).toMatchObject({ course_active: 1 })
    expect(currentAddress()).toBe(address)
  },
)

test('activates the course for a learner who already waits on the lessons page', async () => {
  await enrollWhile(pressLink('Lessons'))
  await waitFor(() => expect(currentUser()).toMatchObject({ course_active: 2 }))
  expect(getActivatedCourses()).toEqual(['2'])
})

test('activates the last one of two courses that the learner starts one after another', async () => {
  const startNextCourse = async (user: UserEvent) => user.click(await findStartButton())
  await enrollWhile(startNextCourse, [travel, office])
  await waitFor(() => expect(currentUser()).toMatchObject({ course_active: 4 }))
  expect(getActivatedCourses().at(-1)).toBe('4')
})

test('shows the progress in a course, and activates the course when the learner continues', async () => {
  const progress = { ...courseService.calculateCourseProgress(travel), completion_percentage: 40 }
  const user = await open([{ ...travel, enrollment: { is_enrolled: true }, progress }])
  expect(screen.getByText('40%')).toBeVisible()
  await user.click(await screen.findByRole('button', { name: 'Tiếp tục học' }))
  expect(currentAddress()).toBe('/lessons')
  expect(currentUser()).toMatchObject({ course_active: 2 })
  await waitFor(() => expect(getActivatedCourses()).toEqual(['2']))
})

const createList = (...courses: Course[]) => (
  <AuthProvider>
    {/* The list scrolls once per visit, so each test needs a visit of its own. */}
    <MemoryRouter
      initialEntries={[{ pathname: '/courses', hash: '#travel', key: crypto.randomUUID() }]}
    >
      <CourseList courses={courses} />
    </MemoryRouter>
  </AuthProvider>
)

test('updates the heart from a newer list, but not from a list requested before the learner pressed the heart', async () => {
  const { rerender } = render(createList(travel))
  const findHeart = (label: string) => screen.findByRole('button', { name: label })
  await findHeart('Thêm vào yêu thích')
  rerender(createList({ ...travel, is_favorite: true }))
  server.requests.length = 0
  fireEvent.click(await findHeart('Bỏ yêu thích'))
  await findHeart('Thêm vào yêu thích')
  // The restored session can still load the user.
  const changes = server.requests.filter(({ method }) => method !== 'GET')
  expect(changes).toMatchObject([{ method: 'DELETE', path: '/favorites' }])
  rerender(createList({ ...travel, is_favorite: true }))
  await findHeart('Thêm vào yêu thích')
})

test('scrolls to the course in the address once, and not again when more courses are loaded', async () => {
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(() => {})
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { rerender } = render(createList())
  for (const courses of [[travel], [travel, { id: 3, slug: 'work', name: 'At Work' }]]) {
    rerender(createList(...courses))
    act(() => void vi.advanceTimersByTime(100))
    expect(scroll).toHaveBeenCalledTimes(1)
  }
})
