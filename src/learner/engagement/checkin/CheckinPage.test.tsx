import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { checkIn } from '#server/engagement/checkins'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import CheckinPage from './CheckinPage'

// Half past midnight in Vietnam on Sunday, 4 January 2026; in Greenwich it is still Saturday.
vi.hoisted(() => {
  process.env.TZ = 'Asia/Ho_Chi_Minh'
})
let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-03T17:30:00Z') })
  server = connectLocalServer()
  await signInAs('learner') // who has checked in on the last three days
})
afterEach(() => void vi.useRealTimers())

const show = () => renderAt('/gamification/checkin', <CheckinPage />)
const today = async () => {
  const days = await screen.findAllByRole('listitem')
  expect(days).toHaveLength(7)
  expect(days[6]).toHaveAttribute('aria-current', 'date')
  return within(days[6]!)
}

test('a check-in just after midnight stands on its Sunday, and its button does not come back', async () => {
  checkIn(server.store, 1, '2025-12-31')
  const user = show()
  expect((await today()).getByText('4')).toBeVisible() // the day of the month
  await user.click(screen.getByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  // The run reaches back into last month.
  expect((await today()).getByText('5')).toBeVisible()

  document.body.replaceChildren()
  show()
  expect((await today()).getByText('5')).toBeVisible()
  expect(screen.queryByRole('button')).toBeNull()

  // The page was left open overnight.
  vi.setSystemTime(new Date('2026-01-04T17:30:00Z'))
  fireEvent(document, new Event('visibilitychange'))
  expect(await screen.findByRole('button', { name: 'Điểm danh ngay' })).toBeVisible()
})

test('a check-in that fails can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = show()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  const failing = server.answer('/checkin', 500)
  await user.click(button)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể điểm danh')
  failing.mockRestore()
  await user.click(button)
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
})

test('a check-in whose answer gets lost is one, and figures on show outlive a network that carries nothing', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = show()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  server.loseResponses()
  await user.click(button)
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  expect(await (await today()).findByText('4')).toBeVisible() // the run

  server.goOffline()
  fireEvent(window, new Event('online'))
  await act(() => new Promise((done) => setTimeout(done, 50)))
  expect(screen.getByText('Mốc tiếp theo: 7 ngày')).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('a day that another device has checked in shows after a press', async () => {
  const user = show()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  checkIn(server.store, 1)
  await user.click(button)
  expect(await (await today()).findByRole('img')).toBeVisible()
  expect(screen.queryByRole('button')).toBeNull()
})

test('missing figures are 0, and a check-in whose answer has none is one', async () => {
  server.answer('/checkin/stats', 200, { data: null })
  server.answer('/checkin', 200, { success: true, message: 'Đã điểm danh', data: null })
  const user = show()
  await user.click(await screen.findByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Đã điểm danh')).toBeVisible()
  expect(screen.getByText('Mốc tiếp theo: 3 ngày')).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('what could be loaded shows beside the note about what could not, and stays while that loads again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server.answer('/checkin/stats', 500)
  const user = show()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu điểm danh')
  expect(screen.getByRole('button', { name: 'Điểm danh ngay' })).toBeEnabled()
  expect(screen.getByText('Mốc tiếp theo: 3 ngày')).toBeVisible()

  const answerStats = server.hold('/checkin/stats')
  await user.click(screen.getByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  await answerStats()
})

test('a page that was opened without a network fills once there is one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const offline = server.goOffline()
  show()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu điểm danh')
  offline.mockRestore()
  fireEvent(window, new Event('online'))
  expect(await screen.findByRole('button', { name: 'Điểm danh ngay' })).toBeEnabled()
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
})
