import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { NotificationProvider } from '@/session/NotificationProvider'
import { type Notification, fetchNotifications } from '@/session/notifications'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { NotificationItem } from './NotificationItem'

let server: ReturnType<typeof connectLocalServer>
let newest: Notification

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  newest = (await fetchNotifications({})).data[0]!
})

const onDeleted = vi.fn()

const showItem = (notification: Notification, onClick?: () => void) =>
  renderAt(
    '/notifications',
    <NotificationProvider>
      <NotificationItem {...{ notification, onClick, onDeleted }} showActions />
    </NotificationProvider>,
  )

test.each([
  [59, '59 giây trước'],
  [90, '1 phút trước'],
  [45 * 86_400, '1 tháng trước'],
  [400 * 86_400, '1 năm trước'],
])('shows the age of a notification after %i seconds as "%s"', (age, text) => {
  showItem({ ...newest, createdAt: new Date(Date.now() - age * 1000).toISOString() })
  expect(screen.getByText(text)).toBeVisible()
})

test('shows a notification as read or deleted only after the server has accepted the change', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = showItem(newest)
  const offline = server.goOffline()
  await user.click(screen.getByRole('button', { name: 'Đánh dấu đã đọc' }))
  await user.click(screen.getByRole('button', { name: 'Xóa' }))
  for (const change of ['marking notification as read', 'deleting notification']) {
    await waitFor(() => expect(logged).toHaveBeenCalledWith(`Error ${change}:`, expect.anything()))
  }
  expect(screen.getByRole('button', { name: 'Đánh dấu đã đọc' })).toBeEnabled()

  offline.mockRestore()
  await user.click(screen.getByRole('button', { name: 'Đánh dấu đã đọc' }))
  await waitFor(() => expect(screen.queryByText('Đánh dấu đã đọc')).toBeNull())
  expect(currentAddress()).toBe('/notifications')
  await user.click(screen.getByRole('button', { name: 'Xóa' }))
  await waitFor(() => expect(onDeleted).toHaveBeenCalledOnce())
  // Deleting also succeeds if another device has already deleted the notification.
  await user.click(screen.getByRole('button', { name: 'Xóa' }))
  await waitFor(() => expect(onDeleted).toHaveBeenCalledTimes(2))
})

test('marks a notification as read when the learner opens it', async () => {
  const onClick = vi.fn()
  const user = showItem(newest, onClick)
  await user.click(screen.getByRole('link'))
  expect(currentAddress()).toBe(`/notifications/${newest.id}`)
  await waitFor(() => expect(onClick).toHaveBeenCalledOnce())
  expect((await fetchNotifications({})).data[0]).toMatchObject({ id: newest.id, isRead: true })
})
