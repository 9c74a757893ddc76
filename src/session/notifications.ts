import { readPaging } from '@/api/responses'
import {
  type Query,
  del,
  getList,
  path,
  post,
  recoverLostResponse,
  ignoreNotFound,
} from '@/api/request'

export interface Notification {
  id: number
  /** "course", "reminder", "achievement", "promotion", "system" or a type that the client doesn't know. */
  type: string
  title: string
  message: string
  isRead: boolean
  createdAt?: string | null
  /** Missing if the system sent the notification. */
  sender?: { name: string } | null
}

export const fetchNotifications = (query: Query, options?: { requireFresh: boolean }) =>
  getList<Notification>(path`/notifications`, 'Error fetching notifications:', query, options)

/** Finds a notification in the paged list, because the API can't return a single one. */
export async function getNotificationById(
  id: number,
  options?: { requireFresh: boolean },
): Promise<Notification | undefined> {
  for (let page = 1, lastPage = 1; page <= lastPage; page += 1) {
    const response = await fetchNotifications({ page, per_page: 100 }, options)
    const found = response.data.find((notification) => notification.id === id)
    if (found) return found
    lastPage = readPaging(response).last_page
  }
  return undefined
}

const fetchCurrentNotification = (id: number) => getNotificationById(id, { requireFresh: true })

export const markAsRead = (id: number) =>
  post(path`/notifications/${id}/read`, null).catch(
    recoverLostResponse(async () => (await fetchCurrentNotification(id))?.isRead),
  )
export const deleteNotification = (id: number) =>
  del(path`/notifications/${id}`, null)
    .catch(ignoreNotFound(undefined))
    .catch(recoverLostResponse(async () => !(await fetchCurrentNotification(id))))
