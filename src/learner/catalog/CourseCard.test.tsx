import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { Link, MemoryRouter, Route, Routes } from 'react-router'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Course } from '@/records/course'
import { AuthProvider } from '@/session/AuthProvider'
import { currentUser } from '@/session/user'
import { createDeferred } from '@/testing/deferred'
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
    <Routes>
      <Route
        path="/courses"
        element={
          <>
            <Link to="/review">Leave</Link>
            <CourseList courses={[travel]} />
          </>
        }
      />
      <Route path="*" element={<p>Elsewhere</p>} />
    </Routes>,
  )
  await waitFor(() => expect(currentUser()).not.toBeNull())
  return user
}
const start = () => screen.findByRole('button', { name: 'Bắt đầu học' })

test.each([
  [401, 'Mật khẩu không chính xác'],
  [500, 'Không thể đăng ký khóa học. Vui lòng thử lại.'],
])('an enrolment refused with %i says why on the card', async (status, text) => {
  server.answer('/courses/2/enroll', status)
  const user = await open()
  await user.click(await start())
  expect(await screen.findByRole('alert')).toHaveTextContent(text)
  expect(currentAddress()).toBe('/courses')
})

test('an enrolment and a heart that only lost their answers count', async () => {
  server.loseResponses()
  const user = await open()
  await user.click(await screen.findByRole('button', { name: 'Thêm vào yêu thích' }))
  await screen.findByRole('button', { name: 'Bỏ yêu thích' })
  await user.click(await start())
  await waitFor(() => expect(currentAddress()).toBe('/lessons'))
  expect(currentUser()).toMatchObject({ course_active: 2 })
})

test('on a line where even the look after a lost answer hangs, a card says so and works again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const user = await open()
  server.loseResponses()
  server.hold('/courses?ids=2')
  const pressInVain = async (name: string, text: string) => {
    const button = await screen.findByRole('button', { name })
    await user.click(button)
    expect(button).toBeDisabled()
    await act(() => vi.advanceTimersByTimeAsync(5000))
    expect(await screen.findByRole('alert')).toHaveTextContent(text)
    expect(button).toBeEnabled()
  }
  await pressInVain('Thêm vào yêu thích', 'Có lỗi xảy ra')
  await pressInVain('Bắt đầu học', 'Không thể đăng ký khóa học')
})

test('a card that does not know yet of its enrolment leads on', async () => {
  await enrollCourse(2, {})
  const user = await open()
  await user.click(await start())
  await waitFor(() => expect(currentAddress()).toBe('/lessons'))
})

test('an enrolment that succeeds late takes nobody away from another page', async () => {
  const slow = createDeferred<Response>()
  const serve = server.app.fetch.bind(server.app)
  vi.spyOn(server.app, 'fetch').mockImplementation((request) =>
    request.url.endsWith('/enroll') ? slow.promise : serve(request),
  )
  const user = await open()
  await user.click(await start())
  await user.click(screen.getByText('Leave'))
  slow.resolve(Response.json({}))
  await waitFor(() => expect(currentUser()).toMatchObject({ course_active: 2 }))
  expect(currentAddress()).toBe('/review')
})

const toArray = (...courses: Course[]) => (
  <AuthProvider>
    <MemoryRouter initialEntries={['/courses#travel']}>
      <CourseList courses={courses} />
    </MemoryRouter>
  </AuthProvider>
)

test('the heart follows a newer list, but not one that was on its way during the press', async () => {
  const { rerender } = render(toArray(travel))
  const heart = (label: string) => screen.findByRole('button', { name: label })
  await heart('Thêm vào yêu thích')
  rerender(toArray({ ...travel, is_favorite: true }))
  server.requests.length = 0
  fireEvent.click(await heart('Bỏ yêu thích'))
  await heart('Thêm vào yêu thích')
  expect(server.requests.map(({ method }) => method)).toEqual(['DELETE'])
  rerender(toArray({ ...travel, is_favorite: true }))
  await heart('Thêm vào yêu thích')
})

test('the card that the address names is scrolled to once, not again with every further page', async () => {
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(() => {})
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { rerender } = render(toArray())
  for (const courses of [[travel], [travel, { id: 3, slug: 'work', name: 'At Work' }]]) {
    rerender(toArray(...courses))
    act(() => void vi.advanceTimersByTime(100))
    expect(scroll).toHaveBeenCalledTimes(1)
  }
})
