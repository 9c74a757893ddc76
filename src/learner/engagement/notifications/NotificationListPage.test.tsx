import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { NotificationProvider } from '@/session/NotificationProvider'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { notify } from '#server/engagement/notifications'
import NotificationListPage from './NotificationListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const showPage = () =>
  renderAt(
    '/notifications',
    <NotificationProvider>
      <NotificationListPage />
    </NotificationProvider>,
  )

test('loads the notifications of the selected tab, and shows a message after the last one was deleted', async () => {
  const user = showPage()
  expect(await screen.findAllByRole('article')).toHaveLength(4)
  expect(screen.getAllByText('Từ: Quản trị')).toHaveLength(1)
  await user.click(screen.getByRole('button', { name: 'Chưa đọc' }))
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(3))
  await user.click(screen.getByRole('button', { name: 'Đã đọc' }))
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(1))
  expect(server.requests.at(-1)!.path).toBe('/notifications?page=1&per_page=10&is_read=true')

  await user.click(screen.getByRole('button', { name: 'Xóa' }))
  expect(await screen.findByText('Bạn không có thông báo đã đọc.')).toBeVisible()
  const notice = { type: 'system', title: 'Bảo trì', message: '' }
  for (let i = 0; i < 8; i += 1) notify(server.store, null, notice)
  await user.click(screen.getByRole('button', { name: 'Tất cả' }))
  await user.click(await screen.findByRole('button', { name: '2' }))
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(1))
})

test('scrolls to the start of the next page', async () => {
  for (let i = 0; i < 8; i += 1)
    notify(server.store, null, { type: 'system', title: 'Bảo trì', message: '' })
  const user = showPage()
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView')
  const nextPage = await screen.findByRole('button', { name: '2' })
  const listPosition = vi.spyOn(Element.prototype, 'getBoundingClientRect')
  listPosition.mockReturnValue(new DOMRect(0, -900, 300, 1500))
  await user.click(nextPage)
  expect(scroll.mock.contexts).toEqual([expect.objectContaining({ tagName: 'DIV' })])

  // A second press on "2" would hit a notification.
  listPosition.mockRestore()
  const [button] = await screen.findAllByRole('button', { name: 'Xóa' })
  await user.click(button!)
  expect(server.requests.filter(({ method }) => method === 'DELETE')).toEqual([])
  fireEvent.click(document.body, { clientX: 100 }) // at another place, so that the next test can press at once
})

test.each([
  ['Tất cả', 'Xóa'],
  ['Chưa đọc', 'Đánh dấu đã đọc'],
])('fills the page "%s" up after "%s", so that the next page skips none', async (tab, action) => {
  for (let i = 0; i < 8; i += 1)
    notify(server.store, null, { type: 'system', title: 'Bảo trì', message: '' })
  const user = showPage()
  await user.click(await screen.findByRole('button', { name: tab }))
  expect(await screen.findAllByRole('article')).toHaveLength(10)
  await user.click(screen.getAllByRole('button', { name: action })[0]!)
  await waitFor(() => expect(screen.getAllByText('Bảo trì')).toHaveLength(7))
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(10))
})

test('shows a notification as read or deleted when only the response was lost', async () => {
  const user = showPage()
  const [newest] = await screen.findAllByRole('article')
  server.loseResponses()
  const button = (name: string) => within(newest!).queryByRole('button', { name })
  await user.click(button('Đánh dấu đã đọc')!)
  await waitFor(() => expect(button('Đánh dấu đã đọc')).toBeNull())
  await user.click(button('Xóa')!)
  await waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(3))
})

test('keeps a notification that the server refuses to delete, and lets the learner retry a failed list', async () => {
  const failing = server.replaceResponse('/notifications', 500)
  const user = showPage()
  await user.click(await screen.findByRole('button', { name: 'Thử lại' }))
  failing.mockRestore()
  await user.click(await screen.findByRole('button', { name: 'Thử lại' }))
  await screen.findAllByRole('article')

  const refusing = server.replaceResponse('/notifications/4', 403)
  await user.click(screen.getAllByRole('button', { name: 'Xóa' })[0]!)
  await waitFor(() => expect(refusing).toHaveBeenCalled())
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Xóa' })[0]).toBeEnabled())
  expect(screen.getAllByRole('article')).toHaveLength(4)
})
