import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { ChecklistProvider } from '@/session/ChecklistProvider'
import { updateCurrentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ChecklistPage from './ChecklistPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

const show = () =>
  renderAt(
    '/checklist',
    <ChecklistProvider>
      <ChecklistPage />
    </ChecklistProvider>,
  )
const toggles = () => server.requests.flatMap(({ path }) => (path.endsWith('/toggle') ? path : []))
const todays = () => server.requests.filter(({ path }) => path === '/checklist-items/today')
/** Nobody has asked for it, so it says nothing. */
async function failedRenewal() {
  await waitFor(() => expect(todays()).toHaveLength(1))
  await act(() => new Promise((done) => setTimeout(done, 50)))
  expect(screen.queryByRole('alert')).toBeNull()
}
const firstItem = () => screen.findByRole('checkbox', { name: /Học từ vựng/ })

test('an item is ticked once at a time, and the next tick clears the error of the last', async () => {
  const user = show()
  const failing = server.answer('/checklist-items/1/toggle', 500, { message: 'Bận' })
  await user.click(await firstItem())
  expect(await screen.findByRole('alert')).toHaveTextContent('Bận')
  failing.mockRestore()

  const item = await firstItem()
  server.requests.length = 0
  fireEvent.click(item)
  fireEvent.click(item)
  await waitFor(() => expect(item).toBeChecked())
  expect(screen.queryByRole('alert')).toBeNull()
  expect(item).toHaveTextContent('Hoàn thành:')
  expect(toggles()).toEqual(['/checklist-items/1/toggle'])
})

test('a tick and a plan whose answers get lost show, and are made once', async () => {
  const user = show()
  const item = await firstItem()
  server.loseResponses()
  await user.click(item)
  await waitFor(() => expect(item).toBeChecked())
  await user.click(screen.getByRole('button', { name: 'Lập kế hoạch' }))
  await user.click(await screen.findByRole('button', { name: 'Lập Kế Hoạch' }))
  expect(await screen.findByRole('checkbox', { name: 'Ôn tập' })).toBeVisible()
  expect(screen.queryByRole('alert')).toBeNull()
})

test('a dialog stays open while the user record and the list are renewed', async () => {
  const user = show()
  await firstItem()
  await user.click(screen.getByRole('button', { name: 'Lập kế hoạch' }))
  const dialog = await screen.findByRole('dialog')
  const release = server.hold('/today')
  server.requests.length = 0
  act(() => updateCurrentUser(1, { name: 'Anh' }))
  await waitFor(() => expect(todays()).toHaveLength(1))
  expect(dialog).toBeInTheDocument()
  await release()
  expect(dialog).toBeInTheDocument()
})

test('a tick of another device shows when the app comes back into sight, and a press before that keeps it', async () => {
  const user = show()
  await firstItem()
  const tickElsewhere = (id: number) => apiClient.post(`/checklist-items/${id}/toggle`)
  await tickElsewhere(1)
  fireEvent(document, new Event('visibilitychange'))
  await waitFor(async () => expect(await firstItem()).toBeChecked())

  await tickElsewhere(2)
  server.requests.length = 0
  const listening = screen.getByRole('checkbox', { name: 'Luyện nghe' })
  await user.click(listening)
  await waitFor(() => expect(listening).toBeChecked())
  expect(toggles()).toEqual([])
})

test('a device that wakes on the next day without a network gets its items, and yesterday’s no tick', async () => {
  const user = show()
  await firstItem()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 60 * 60 * 1000 })
  onTestFinished(() => void vi.useRealTimers())
  const offline = server.goOffline()
  server.requests.length = 0
  fireEvent(document, new Event('visibilitychange'))
  await failedRenewal()

  // The network is back before the device says so.
  offline.mockRestore()
  server.requests.length = 0
  await user.click(await firstItem())
  await waitFor(() => expect(todays()).toHaveLength(1))
  expect(await firstItem()).not.toBeChecked()
  expect(toggles()).toEqual([])
  await user.click(await firstItem())
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  expect(toggles()).toEqual(['/checklist-items/4/toggle'])
})

test('a tick stays when the app comes back into sight without a network', async () => {
  const user = show()
  const { data } = await apiClient.get('/checklist-items/today')
  await user.click(await firstItem())
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  vi.spyOn(server.app, 'fetch').mockImplementation(() =>
    Response.json(data, { headers: { [cachedResponseHeader]: 'true' } }),
  )
  server.requests.length = 0
  fireEvent(document, new Event('visibilitychange'))
  await failedRenewal()
  expect(await firstItem()).toBeChecked()
})

test('a list that could not be loaded comes with the network, also when that carries nothing at first', async () => {
  const offline = server.goOffline()
  show()
  expect(await screen.findByRole('alert')).toHaveTextContent('Network Error')
  expect(screen.queryByText('Không có mục nào cho hôm nay')).toBeNull()
  fireEvent(window, new Event('online'))
  await new Promise((done) => setTimeout(done, 100))
  offline.mockRestore()
  expect(
    await screen.findByRole('checkbox', { name: 'Luyện nghe' }, { timeout: 3000 }),
  ).toBeVisible()
})

test('the error of a tick without a network goes once the list has loaded again', async () => {
  const user = show()
  const item = await firstItem()
  const offline = server.goOffline()
  await user.click(item)
  expect(await screen.findByRole('alert')).toHaveTextContent('Network Error')
  offline.mockRestore()
  fireEvent(window, new Event('online'))
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())
})

test('a cancelled plan keeps its choice; a submitted one fills the list and starts afresh', async () => {
  // A phone: the form begins at its first choice there too, since that opens no keyboard.
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: false } as MediaQueryList)
  const user = show()
  await firstItem()
  const open = async () => {
    await user.click(await screen.findByRole('button', { name: 'Lập kế hoạch' }))
    return within(await screen.findByRole('dialog'))
  }
  let dialog = await open()
  const first = dialog.getByRole('button', { name: 'Học từ vựng' })
  await waitFor(() => expect(first).toHaveFocus())
  const story = () => dialog.getByRole('button', { name: 'Nghe truyện' })
  await user.click(story())
  await user.click(first)
  fireEvent.change(dialog.getByRole('slider'), { target: { value: '7' } })
  await user.click(dialog.getAllByRole('button', { name: 'Hủy' }).at(-1)!)

  dialog = await open()
  expect(story()).toHaveAttribute('aria-pressed', 'true')
  await user.click(dialog.getByRole('button', { name: 'Lập Kế Hoạch' }))
  expect(await screen.findByRole('checkbox', { name: 'Nghe truyện' })).toBeVisible()
  const sent = server.requests.find(({ path }) => path === '/checklists/bulk/multiple')
  expect(sent!.body).toEqual({
    types: ['sentence', 'listening', 'conversation', 'task', 'review', 'story'],
    days: 7,
  })

  dialog = await open()
  expect(story()).toHaveAttribute('aria-pressed', 'false')
  expect(dialog.getByRole('slider')).toHaveValue('30')
})
