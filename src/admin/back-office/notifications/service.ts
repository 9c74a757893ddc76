import { type Query, del, getList, path, post } from '@/api/request'
import type { AdminNotification } from './types'

export const ADMIN_NOTIFICATIONS_API = path`/admin/notifications`

export const fetchAdminNotifications = (query: Query) =>
  getList<AdminNotification>(ADMIN_NOTIFICATIONS_API, 'Error fetching notifications:', query)

export const deleteAdminNotification = (id: number) =>
  del(path`${ADMIN_NOTIFICATIONS_API}/${id}`, 'Error deleting notification:')

interface Text {
  title: string
  content: string
}

export const createAdminNotification = (
  notification: Text & { recipient_id: number; is_global: false },
) => post(ADMIN_NOTIFICATIONS_API, 'Error creating notification:', notification)

export const sendAdminNotificationToMultiple = (notification: Text & { recipient_ids: number[] }) =>
  post(
    path`${ADMIN_NOTIFICATIONS_API}/send-to-multiple`,
    'Error sending notifications to multiple users:',
    notification,
  )

export const sendAdminNotificationByRole = (notification: Text & { role: string }) =>
  post(
    path`${ADMIN_NOTIFICATIONS_API}/send-by-role`,
    'Error sending notifications by role:',
    notification,
  )

export const sendAdminNotificationGlobal = (notification: Text) =>
  post(
    path`${ADMIN_NOTIFICATIONS_API}/send-global`,
    'Error sending global notification:',
    notification,
  )
