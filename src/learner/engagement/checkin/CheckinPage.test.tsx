/*
 * Renders the check-in page against a local test server and checks what the learner sees before,
 * during and after a check-in. `beforeEach` sets the date, connects the server and signs the
 * learner in, so each test starts with a streak of three days that ended yesterday. The tests then
 * write to the server's store, or use `server` to delay, lose or replace responses, and trigger
 * reloads with the browser events for a visible page or a returning network. The expected day
 * numbers and streaks depend on the faked date.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addDays } from '#server/days'
import { checkIn } from '#server/engagement/checkins'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import CheckinPage from './CheckinPage'

// The tests run at half past midnight on Sunday, 4 January 2026 in Vietnam. In UTC, it's still Saturday.
vi.hoisted(() => {
  // `vi.hoisted` runs before the imports, so the time zone is set before an imported module can
  // work with a date.
  process.env.TZ = 'Asia/Ho_Chi_Minh'
})
let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  // Only `Date` is faked. Timers stay real, because the `find…` queries and the short waits below
  // need them. The clock has to be set first, so that the server and the session start on the
  // faked day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-03T17:30:00Z') })
  server = connectLocalServer()
  await signInAs('learner') // This learner has checked in on the last three days.
})
afterEach(() => void vi.useRealTimers())

const showPage = () => renderAt('/gamification/checkin', <CheckinPage />)
/**
 * Waits for the calendar and returns queries for today's cell alone. The last of the seven cells
 * is today only while the clock stands on a Sunday.
 */
const findToday = async () => {
  const days = await screen.findAllByRole('listitem')
  expect(days).toHaveLength(7)
  expect(days[6]).toHaveAttribute('aria-current', 'date')
  return within(days[6]!)
}

test('counts a check-in just after midnight for the new day, and hides the button until the next day', async () => {
  // Makes four days in a row with the three existing ones. Today's check-in then shows a 5, which
  // can't be confused with the 4 that the cell shows as the day of the month.
  checkIn(server.store, 1, '2025-12-31')
  const user = showPage()
  expect((await findToday()).getByText('4')).toBeVisible() // the day of the month
  await user.click(screen.getByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  // The streak started in the previous month.
  expect((await findToday()).getByText('5')).toBeVisible()

  // Empties the document, so that the queries find only the second page. That page starts without
  // the state which the check-in left in the first one.
  document.body.replaceChildren()
  showPage()
  expect((await findToday()).getByText('5')).toBeVisible()
  expect(screen.queryByRole('button')).toBeNull()

  // The page was left open overnight.
  vi.setSystemTime(new Date('2026-01-04T17:30:00Z'))
  // It's now half past midnight on Monday. The date that `CheckinPage` passes to
  // `useLoadedWithReset` has changed, so the status of Sunday no longer counts.
  fireEvent(document, new Event('visibilitychange'))
  expect(await screen.findByRole('button', { name: 'Điểm danh ngay' })).toBeVisible()
  // The calendar has moved on to the next week, so today is the first cell and `findToday` doesn't
  // fit here.
  expect(screen.getAllByRole('listitem')[0]).toHaveAttribute('aria-current', 'date') // Monday
})

test('lets the learner check in while the calendar is still loading', async () => {
  // Only the status and the statistics belong to the first load. The button therefore appears
  // while the calendar still shows its own loading indicator.
  const releaseCalendar = server.holdResponses('/checkin/calendar')
  const user = showPage()
  await user.click(await screen.findByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  await releaseCalendar()
  expect(await (await findToday()).findByText('4')).toBeVisible() // the streak
})

test('counts a streak that started several months ago', async () => {
  // Dates in this format sort correctly as strings. The loop ends with December 31, because the
  // learner already has January 1 to 3. To find the start, `fetchRecentCheckins` loads 2, then 4,
  // then 8 months, and stops because July 1 has no check-in.
  for (let day = '2025-07-31'; day < '2026-01-01'; day = addDays(day, 1))
    checkIn(server.store, 1, day)
  showPage()
  await findToday()
  // This is Saturday, January 3. The streak has 1 day in July, 31 + 30 + 31 + 30 + 31 from August
  // to December and 3 in January, which makes 157.
  const yesterday = screen.getAllByRole('listitem')[5]!
  expect(within(yesterday).getByText('157')).toBeVisible()
})

test('shows the reward, the current streak, the longest one and the total', async () => {
  // Three different numbers, so that figures in the wrong order would fail the test.
  const data = { current_streak: 5, longest_streak: 12, total_checkins: 30 }
  server.replaceResponse('/checkin/stats', 200, { data })
  const today = { can_checkin: true, checked_in: false, next_reward_xp: 15, current_streak: 5 }
  server.replaceResponse('/checkin/today', 200, { data: today })
  showPage()
  const figures = await screen.findAllByRole('definition')
  expect(figures.map(({ textContent }) => textContent)).toEqual(['5', '12', '30'])
  expect(screen.getByText('Nhận +15 XP khi điểm danh')).toBeVisible()
})

test('lets the learner try again after a failed check-in', async () => {
  const user = showPage()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  const failing = server.replaceResponse('/checkin', 500)
  await user.click(button)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể điểm danh')
  failing.mockRestore()
  // Presses the same element again, so the card must have stayed on the page after the error.
  await user.click(button)
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  // Both results share one message state, so the success replaces the error without waiting for
  // its five seconds to pass.
  expect(screen.queryByRole('alert')).toBeNull()
})

test('shows a check-in whose response was lost, and keeps the figures when a reload fails', async () => {
  const user = showPage()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  // The server still saves the check-in, but its answer doesn't arrive. `performCheckin` then asks
  // for today's status and builds a result with an empty message, for which the page shows no
  // notice.
  server.loseResponses()
  await user.click(button)
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  expect(await (await findToday()).findByText('4')).toBeVisible() // the streak

  server.goOffline()
  fireEvent(window, new Event('online'))
  // Gives the reload time to fail. Without the wait, the checks below would pass before anything
  // had happened.
  await act(() => new Promise((done) => setTimeout(done, 50)))
  // The streak of 4 is still there, because 7 is the milestone for 3 to 6 days. A streak that fell
  // back to 0 would show 3 days.
  expect(screen.getByText('Mốc tiếp theo: 7 ngày')).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('shows today’s check-in from another device after the button was pressed', async () => {
  const user = showPage()
  const button = await screen.findByRole('button', { name: 'Điểm danh ngay' })
  // Writes to the store directly, so the page still offers the button. The server then reports
  // that the check-in isn't new, and the page reloads its three parts instead of changing them
  // itself.
  checkIn(server.store, 1)
  await user.click(button)
  // A cell contains an image only if its streak is above 0.
  expect(await (await findToday()).findByRole('img')).toBeVisible()
  expect(screen.queryByRole('button')).toBeNull()
})

test('accepts a check-in whose response has no figures', async () => {
  server.replaceResponse('/checkin/stats', 200, { data: null })
  // Without `data` there is no streak to copy, but the page must still mark today as done.
  // `StreakCard` treats the missing statistics as a streak of 0, so the next milestone is 3 days.
  server.replaceResponse('/checkin', 200, { success: true, message: 'Đã điểm danh', data: null })
  const user = showPage()
  await user.click(await screen.findByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Đã điểm danh')).toBeVisible()
  expect(screen.getByText('Mốc tiếp theo: 3 ngày')).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('shows the rest of the page if the statistics can’t be loaded, also while they load again', async () => {
  server.replaceResponse('/checkin/stats', 500)
  const user = showPage()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu điểm danh')
  expect(await screen.findByRole('button', { name: 'Điểm danh ngay' })).toBeEnabled()
  await findToday()
  expect(screen.queryByText('Chuỗi hiện tại')).toBeNull() // a streak of 0 days would look lost

  // The page requests the statistics again after the check-in. While that response is held, the
  // loading indicator of the first load must not replace the card.
  const releaseStats = server.holdResponses('/checkin/stats')
  await user.click(screen.getByRole('button', { name: 'Điểm danh ngay' }))
  expect(await screen.findByText('Hẹn gặp lại bạn vào ngày mai')).toBeVisible()
  await releaseStats()
})

test('shows no calendar if it can’t be loaded, until the learner loads it again', async () => {
  const refusal = server.replaceResponse('/checkin/calendar', 500)
  const user = showPage()
  // This text appears only if the calendar is the first part that failed. A failed status or
  // failed statistics would show the general text.
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu lịch')
  await user.click(screen.getByRole('button', { name: 'Điểm danh ngay' }))
  await screen.findByText('Hẹn gặp lại bạn vào ngày mai')
  // The check-in adds today only to a calendar that has loaded. Otherwise a calendar with a single
  // check-in would appear.
  expect(screen.queryByRole('listitem')).toBeNull() // the learner seems to have missed the other days
  refusal.mockRestore()
  await user.click(screen.getByRole('button', { name: 'Làm mới' }))
  expect(await (await findToday()).findByText('4')).toBeVisible() // the streak
  expect(screen.queryByRole('alert')).toBeNull()
})

test('loads the page when the network returns', async () => {
  const offline = server.goOffline()
  showPage()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu điểm danh')
  // The network has to work before the event is sent, because the event starts the requests at
  // once.
  offline.mockRestore()
  fireEvent(window, new Event('online'))
  expect(await screen.findByRole('button', { name: 'Điểm danh ngay' })).toBeEnabled()
  // The parts load independently, so the alert may outlast the button until the last failed part
  // has arrived.
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
})
