import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { ChecklistProvider } from '@/session/ChecklistProvider'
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
  expect(server.requests.map(({ path }) => path)).toEqual(['/checklist-items/1/toggle'])
})

test('the next day brings its own items when the app comes back into sight', async () => {
  const user = show()
  await user.click(await firstItem())
  await waitFor(async () => expect(await firstItem()).toBeChecked())
  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000)
  onTestFinished(() => void vi.useRealTimers())
  fireEvent(document, new Event('visibilitychange'))
  await waitFor(async () => expect(await firstItem()).not.toBeChecked())
})

test('a cancelled plan keeps its choice; a submitted one fills the list and starts afresh', async () => {
  const user = show()
  await firstItem()
  const open = async () => {
    await user.click(await screen.findByRole('button', { name: 'Lập kế hoạch' }))
    return within(await screen.findByRole('dialog'))
  }
  let dialog = await open()
  const story = () => dialog.getByRole('button', { name: 'Nghe truyện' })
  await user.click(story())
  await user.click(dialog.getByRole('button', { name: 'Học từ vựng' }))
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
