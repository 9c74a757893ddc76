import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { Link, MemoryRouter, Route, Routes } from 'react-router'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Course } from '@/records/course'
import { AuthProvider } from '@/session/AuthProvider'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { CourseList } from './CourseList'
import { enrollCourse } from './service'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('learner')
})

const travel: Course = { id: 2, slug: 'travel', name: 'On the Road' }

async function open() {
  const user = renderAt(
    '/courses',
    <>
      <Link to="/review">Review</Link>
      <Link to="/lessons">Lessons</Link>
      <Routes>
        <Route path="/courses" element={<CourseList courses={[travel]} />} />
        <Route path="*" element={<button type="button">Unit 1</button>} />
      </Routes>
    </>,
  )
  await waitFor(() => expect(currentUser()).not.toBeNull())
  return user
}
const findStartButton = () => screen.findByRole('button', { name: 'Bắt đầu học' })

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

test('opens the lessons if the learner is already enrolled on the server', async () => {
  await enrollCourse(2, {})
  const user = await open()
  await user.click(await findStartButton())
  await waitFor(() => expect(currentAddress()).toBe('/lessons'))
})

/** Presses "Bắt đầu học", and then these links and buttons before the response arrives. */
async function enrollAndPress(...names: string[]) {
  const release = server.holdResponses('/enroll')
  const user = await open()
  await user.click(await findStartButton())
  for (const name of names) await user.click(screen.getByText(name))
  await release()
}
const wasPreviousCourseKept = () => server.requests.some(({ path }) => path === '/course-active/1')

test.each([
  [['Review'], '/review'],
  [['Lessons', 'Unit 1'], '/lessons'],
  [['Review', 'Lessons'], '/lessons'],
])(
  'keeps the active course and the page of a learner who presses %j before the enrolment succeeds',
  async (names, address) => {
    await enrollAndPress(...names)
    await waitFor(() => expect(wasPreviousCourseKept()).toBe(true))
    expect(currentUser()).toMatchObject({ course_active: 1 })
    expect(currentAddress()).toBe(address)
  },
)

test.each([[['Đang xử lý...']], [['Lessons']], [['Lessons', 'Lessons']]])(
  'opens the new course for a learner who presses only %j before the enrolment succeeds',
  async (names) => {
    await enrollAndPress(...names)
    await waitFor(() => expect(currentUser()).toMatchObject({ course_active: 2 }))
    expect(currentAddress()).toBe('/lessons')
    expect(wasPreviousCourseKept()).toBe(false)
  },
)

const createList = (...courses: Course[]) => (
  <AuthProvider>
    <MemoryRouter initialEntries={['/courses#travel']}>
      <CourseList courses={courses} />
    </MemoryRouter>
  </AuthProvider>
)

test('updates the favorite from a newer list, but not from a list requested before the press', async () => {
  const { rerender } = render(createList(travel))
  const findHeart = (label: string) => screen.findByRole('button', { name: label })
  await findHeart('Thêm vào yêu thích')
  rerender(createList({ ...travel, is_favorite: true }))
  server.requests.length = 0
  fireEvent.click(await findHeart('Bỏ yêu thích'))
  await findHeart('Thêm vào yêu thích')
  expect(server.requests.map(({ method }) => method)).toEqual(['DELETE'])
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
