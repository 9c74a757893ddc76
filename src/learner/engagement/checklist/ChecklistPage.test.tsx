/*
 * Renders the checklist page inside its `ChecklistProvider` against a local test server, and
 * checks toggling, planning and reloading. Many tests compare what the learner sees with
 * `server.requests`, the log of what the app sent. They empty this log just before the step they
 * examine, so that earlier requests don't count. Some tests act as a second device by calling
 * `apiClient` directly, and browser events stand for the learner's return to the app or to the
 * network. Automatic reloads must fail silently, while those the learner asks for must show their
 * error.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { addDays } from 'date-fns'
import { Link, Route, Routes } from 'react-router'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { ChecklistProvider } from '@/session/ChecklistProvider'
import { updateCurrentUser } from '@/session/user'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { requestRetry } from '@/ui/retry'
import ChecklistPage from './ChecklistPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const showPage = () =>
  renderAt(
    '/checklist',
    <ChecklistProvider>
      <ChecklistPage />
    </ChecklistProvider>,
  )
/**
 * `flatMap` filters and maps in one step, because an empty array adds nothing to the result.
 */
const getToggleRequests = () =>
  server.requests.flatMap(({ path }) => (path.endsWith('/toggle') ? path : []))
const getTodayRequests = () =>
  server.requests.filter(({ path }) => path === '/checklist-items/today')
/** Waits for an automatic refresh to fail, which must not show an error. */
async function waitForFailedRefresh() {
  // Expects exactly one request, so the caller must empty `server.requests` before it triggers the
  // refresh.
  await waitFor(() => expect(getTodayRequests()).toHaveLength(1))
  // Leaves time for the response to be handled. Right after the request, a missing alert would
  // prove nothing.
  await act(() => new Promise((done) => setTimeout(done, 50)))
  expect(screen.queryByRole('alert')).toBeNull()
}
/**
 * Matches a part of the name, because a checked item's name also contains the completion time. It
 * searches again on each call, as a reload may replace the element.
 */
const firstItem = () => screen.findByRole('checkbox', { name: /Học từ vựng/ })

test('checks an item only once on a double click, and clears the error of the previous try', async () => {
  const user = showPage()
  const failing = server.replaceResponse('/checklist-items/1/toggle', 500, { message: 'Bận' })
  await user.click(await firstItem())
  expect(await screen.findByRole('alert')).toHaveTextContent('Bận')
  failing.mockRestore()

  const item = await firstItem()
  // Removes the failed toggle from the log, so that the check at the end counts only the double
  // click.
  server.requests.length = 0
  // Both clicks happen before a response can arrive. Awaited clicks of `user` could let the first
  // request finish in between.
  fireEvent.click(item)
  fireEvent.click(item)
  await waitFor(() => expect(item).toBeChecked())
  expect(screen.queryByRole('alert')).toBeNull()
  // The time is set when the item is checked, so the expected text has to come from the store.
  const { checked_at } = server.store
    .table<{ id: number; checked_at: string }>('checklist_items')
    .get(1)!
  expect(item).toHaveTextContent(`Hoàn thành: ${new Date(checked_at).toLocaleString('vi')}`)
  expect(getToggleRequests()).toEqual(['/checklist-items/1/toggle'])
})

test('shows a checked item and a new plan when only the responses were lost', async () => {
  const user = showPage()
  const item = await firstItem()
  // Stays in effect for the rest of the test, so both the toggle and the plan must be recovered.
  server.loseResponses()
  await user.click(item)
  await waitFor(() => expect(item).toBeChecked())
  // The two buttons differ only in their capitals: this one opens the dialog, and the next one
  // submits the plan.
  await user.click(screen.getByRole('button', { name: 'Lập kế hoạch' }))
  await user.click(await screen.findByRole('button', { name: 'Lập Kế Hoạch' }))
  expect(await screen.findByRole('checkbox', { name: 'Ôn tập' })).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('keeps a dialog open while the user record and the checklist are refreshed', async () => {
  const user = showPage()
  await firstItem()
  await user.click(screen.getByRole('button', { name: 'Lập kế hoạch' }))
  const dialog = await screen.findByRole('dialog')
  const release = server.holdResponses('/today')
  server.requests.length = 0
  act(() => updateCurrentUser(1, { name: 'Anh' }))
  // Waits until the refresh has started. The dialog is then checked once while the response is
  // held and once after it has arrived.
  await waitFor(() => expect(getTodayRequests()).toHaveLength(1))
  // Checks the element found earlier, so a dialog that was closed and opened again would fail,
  // too.
  expect(dialog).toBeInTheDocument()
  await release()
  expect(dialog).toBeInTheDocument()
})

test('shows items checked on another device, and does not uncheck them when the learner presses them', async () => {
  const user = showPage()
  await firstItem()
  // Bypasses the page, which therefore learns of the change only from its next request.
  const tickElsewhere = (id: number) => apiClient.post(`/checklist-items/${id}/toggle`)
  await tickElsewhere(1)
  fireEvent(document, new Event('visibilitychange'))
  await waitFor(async () => expect(await firstItem()).toBeChecked())

  // No event follows this time, so the page still shows the item as unchecked when the learner
  // presses it.
  await tickElsewhere(2)
  server.requests.length = 0
  const listening = screen.getByRole('checkbox', { name: 'Luyện nghe' })
  await user.click(listening)
  await waitFor(() => expect(listening).toBeChecked())
  // A toggle would have reversed the check from the other device. The log was emptied after
  // `tickElsewhere`, whose own request would otherwise appear here.
  expect(getToggleRequests()).toEqual([])
})

test('loads the new items instead of checking yesterday’s item when a device wakes on the next day', async () => {
  const user = showPage()
  await firstItem()
  // Moves only the date by one day and leaves the timers real, so that waiting still works.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 60 * 60 * 1000 })
  // Also runs if a check below fails, so the faked date can't affect the next test.
  onTestFinished(() => void vi.useRealTimers())
  const offline = server.goOffline()
  server.requests.length = 0
  fireEvent(document, new Event('visibilitychange'))
  // The refresh has failed, so the page still shows the items of the previous day.
  await waitForFailedRefresh()

  // The network is back, but the browser hasn't sent its "online" event yet.
  offline.mockRestore()
  server.requests.length = 0
  // This press must only load the new day's items. Toggling would have checked the old item, which
  // the learner no longer sees afterwards.
  await user.click(await firstItem())
  await waitFor(() => expect(getTodayRequests()).toHaveLength(1))
  expect(await firstItem()).not.toBeChecked()
  expect(getToggleRequests()).toEqual([])
  await user.click(await firstItem())
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  // The new day's item has the id 4, while the one from the day before had the id 1.
  expect(getToggleRequests()).toEqual(['/checklist-items/4/toggle'])
})

test('keeps an item checked when the app becomes visible again without a network', async () => {
  const user = showPage()
  // Keeps a copy of the list from before the press, in which the item is still unchecked.
  const { data } = await apiClient.get('/checklist-items/today')
  await user.click(await firstItem())
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  // Answers each further request with the old list, marked as a cached response. The status is
  // 200, so only the header tells the app that the list may be outdated.
  vi.spyOn(server.app, 'fetch').mockImplementation(() =>
    Response.json(data, { headers: { [cachedResponseHeader]: 'true' } }),
  )
  server.requests.length = 0
  fireEvent(document, new Event('visibilitychange'))
  await waitForFailedRefresh()
  expect(await firstItem()).toBeChecked()
})

test('asks for a first plan only when the plans have loaded, also if the learner looks at another app meanwhile', async () => {
  // Takes the original function before it's replaced below. Calling `server.app.fetch` inside the
  // mock would call the mock again.
  const { fetch } = server.app
  // One for the request when the provider starts, and one for the request when the page opens.
  const [atTheStart, onThePage] = [createDeferred(), createDeferred()]
  const running = [atTheStart, onThePage]
  vi.spyOn(server.app, 'fetch').mockImplementation(async (request) => {
    if (!request.url.endsWith('/today')) return fetch(request)
    // The first two requests for today's list wait for their turn. `shift` returns nothing for
    // later ones, so they fail at once.
    const response = running.shift()
    await response?.promise
    return response ? fetch(request) : Response.json({}, { status: 500 })
  })
  const user = renderAt(
    '/courses',
    <ChecklistProvider>
      <Routes>
        <Route path="/courses" element={<Link to="/checklist">Checklist</Link>} />
        <Route path="/checklist" element={<ChecklistPage />} />
      </Routes>
    </ChecklistProvider>,
  )
  // `running` loses an entry with each request, so its length shows how many have started: 1 means
  // the first, and 0 means both.
  await waitFor(() => expect(running).toHaveLength(1))
  await user.click(screen.getByRole('link'))
  await waitFor(() => expect(running).toHaveLength(0))
  fireEvent(document, new Event('visibilitychange'))
  await act(async () => atTheStart.resolve())
  await act(() => new Promise((done) => setTimeout(done, 50)))
  // The first request has ended and the refresh may have failed, but the page's own request is
  // still running. An empty list isn't certain yet.
  expect(screen.queryByText('Không có mục nào cho hôm nay')).toBeNull()
  onThePage.resolve()
  expect(await firstItem()).toBeVisible()
})

test('loads the checklist after the network returns, even if the first request still fails', async () => {
  const offline = server.goOffline()
  showPage()
  expect(await screen.findByRole('alert')).toHaveTextContent('Network Error')
  expect(screen.queryByText('Không có mục nào cho hôm nay')).toBeNull()
  // The network is still off, so the request that this event starts fails as well.
  fireEvent(window, new Event('online'))
  await new Promise((done) => setTimeout(done, 100))
  offline.mockRestore()
  // No second event follows, so the list can only come from a later attempt. The default limit of
  // one second could be too short for that.
  expect(
    await screen.findByRole('checkbox', { name: 'Luyện nghe' }, { timeout: 3000 }),
  ).toBeVisible()
})

// `requestRetry` is called outside a React event and needs `act`, whereas `fireEvent` already
// includes it.
test.each([
  ['clicks its link', () => act(requestRetry)],
  ['presses the button', () => fireEvent.click(screen.getByRole('button', { name: 'Làm mới' }))],
])('loads the checklist again after an error when the learner %s', async (_name, retry) => {
  const failing = server.replaceResponse('/checklist-items/today', 500)
  showPage()
  await screen.findByRole('alert')
  failing.mockRestore()
  retry()
  expect(await firstItem()).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('loads the checklist again after an expired session was renewed, and shows an error if that fails', async () => {
  showPage()
  await firstItem()
  const expired = server.replaceResponse('/checklist-items/today', 401)
  server.requests.length = 0
  fireEvent(document, new Event('visibilitychange'))
  await waitForFailedRefresh()
  // The response is still a 401. Unlike the automatic refresh before, this requested reload must
  // show the error.
  act(requestRetry) // as `SignInAgainDialog` does when it closes
  await screen.findByRole('alert')

  expired.mockRestore()
  // Changes the list on the server, so that the checked item proves that the page has loaded it
  // again.
  await apiClient.post('/checklist-items/1/toggle')
  act(requestRetry)
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  expect(screen.queryByRole('alert')).toBeNull()
})

test('hides the error of a failed request once the checklist has reloaded', async () => {
  const user = showPage()
  const item = await firstItem()
  const offline = server.goOffline()
  await user.click(item)
  expect(await screen.findByRole('alert')).toHaveTextContent('Network Error')
  offline.mockRestore()
  fireEvent(window, new Event('online'))
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
})

test('keeps the choices of a cancelled and a refused plan, and resets them after a submitted one', async () => {
  // Simulate a phone. The form's first button gets the focus there, too, because a button opens no keyboard.
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: false } as MediaQueryList)
  const user = showPage()
  await firstItem()
  // Searches for the dialog each time, because the one from the last opening may be gone. `story`
  // reads the variable `dialog` when it's called and so follows the current one.
  const openDialog = async () => {
    await user.click(await screen.findByRole('button', { name: 'Lập kế hoạch' }))
    return within(await screen.findByRole('dialog'))
  }
  let dialog = await openDialog()
  const first = dialog.getByRole('button', { name: 'Học từ vựng' })
  await waitFor(() => expect(first).toHaveFocus())
  const story = () => dialog.getByRole('button', { name: 'Nghe truyện' })
  // Adds the story and removes the vocabulary, which was selected from the start. The request
  // below must therefore contain "story" and no vocabulary.
  await user.click(story())
  await user.click(first)
  // Sets the value directly, as a slider can't be filled in like a text field.
  fireEvent.change(dialog.getByRole('slider'), { target: { value: '7' } })
  const lastDay = addDays(new Date(), 7).toLocaleDateString('vi')
  expect(dialog.getByText(lastDay)).toBeVisible()
  await user.click(dialog.getAllByRole('button', { name: 'Hủy' }).at(-1)!)

  dialog = await openDialog()
  const failing = server.replaceResponse('/checklists/bulk/multiple', 500)
  await user.click(dialog.getByRole('button', { name: 'Lập Kế Hoạch' }))
  await screen.findByRole('alert')
  failing.mockRestore()
  // Removes the refused request, so that `find` below returns the accepted one.
  server.requests.length = 0

  dialog = await openDialog()
  expect(story()).toHaveAttribute('aria-pressed', 'true')
  await user.click(dialog.getByRole('button', { name: 'Lập Kế Hoạch' }))
  expect(await screen.findByRole('checkbox', { name: 'Nghe truyện' })).toBeVisible()
  const planRequest = server.requests.find(({ path }) => path === '/checklists/bulk/multiple')
  expect(planRequest!.body).toEqual({
    types: ['sentence', 'listening', 'conversation', 'task', 'review', 'story'],
    days: 7,
  })

  // The accepted plan restores the defaults: the story is off again, and the slider is back from 7
  // to 30 days.
  dialog = await openDialog()
  expect(story()).toHaveAttribute('aria-pressed', 'false')
  expect(dialog.getByRole('slider')).toHaveValue('30')
  // The list of pressed buttons is read once before the loop, so it doesn't shrink while they are
  // switched off. A plan without a type can't be submitted.
  for (const type of dialog.getAllByRole('button', { pressed: true })) await user.click(type)
  expect(dialog.getByRole('button', { name: 'Lập Kế Hoạch' })).toBeDisabled()
})
