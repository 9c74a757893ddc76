/*
 * Checks the detail page's deletion, its view of another user's notification, and its two messages
 * when there is nothing to show. The page runs inside the real provider and router, against a
 * local test server.
 */
import { screen, waitFor } from '@testing-library/react'
import { Navigate, Route, Routes } from 'react-router'
import { beforeEach, expect, test } from 'vitest'
import { addresses } from '@/addresses'
import { NotificationProvider } from '@/session/NotificationProvider'
import type { Notification } from '@/session/notifications'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import NotificationDetailPage from './NotificationDetailPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

/**
 * `/start` redirects with the given navigation state, standing in for a link that passes a
 * notification along. The catch-all route renders nothing, so leaving the page needs no list page.
 */
const showPage = (address: string, state?: { notification: Notification }) =>
  renderAt(
    address,
    <NotificationProvider>
      <Routes>
        <Route path={addresses.notification} element={<NotificationDetailPage />} />
        <Route path="/start" element={<Navigate to="/notifications/2" state={state} />} />
        <Route path="*" element={null} />
      </Routes>
    </NotificationProvider>,
  )

test('returns to the list only after the server has deleted the notification', async () => {
  const user = showPage('/notifications/2')
  expect(await screen.findByText('Quản trị')).toBeVisible()
  expect(screen.getByRole('time')).toHaveTextContent(/\d{4}/)
  const refusing = server.replaceResponse('/notifications/2', 500)
  const button = screen.getByRole('button', { name: 'Xóa thông báo' })
  await user.click(button)
  // The button is enabled again once the refused request has ended, so the address is checked
  // after the failure and not during the request.
  await waitFor(() => expect(button).toBeEnabled())
  expect(currentAddress()).toBe('/notifications/2')
  refusing.mockRestore()
  await user.click(button)
  await waitFor(() => expect(currentAddress()).toBe('/notifications'))
})

test('shows administrators the notification of another user, which they can’t delete here', async () => {
  // The id has to match the one in the redirect's address, or the page would ignore the passed
  // notification and look up its own.
  const notification = { id: 2, type: 'system', title: 'Cho Lan', message: '', isRead: false }
  showPage('/start', { notification })
  expect(await screen.findByRole('heading', { name: 'Cho Lan' })).toBeVisible()
  // The links back to the list have the role of links, so only a delete button could be found
  // here.
  expect(screen.queryByRole('button')).toBeNull()
})

test('shows different messages for a missing notification and for a failed request', async () => {
  showPage('/notifications/99')
  expect(await screen.findByText('Không tìm thấy thông báo')).toBeVisible()
  document.body.replaceChildren()
  // The detail page fails along with the list request, because the provider's lookup depends on
  // it.
  server.replaceResponse('/notifications', 500)
  showPage('/notifications/2')
  expect(await screen.findByText('Lỗi tải thông báo')).toBeVisible()
})
