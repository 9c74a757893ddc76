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
  /** "course", "reminder", "achievement", "promotion", "system" or one the client does not know yet. */
  type: string
  title: string
  message: string
  isRead: boolean
  createdAt?: string | null
  /** Absent for what the system sends by itself. */
  sender?: { name: string } | null
}

export const fetchNotifications = (query: Query, options?: { requireFresh: boolean }) =>
  getList<Notification>(path`/notifications`, 'Error fetching notifications:', query, options)

/** The API lists notifications but answers none alone, so this looks through the pages. */
export async function getNotificationById(
  id: number,
  options?: { requireFresh: boolean },
): Promise<Notification | undefined> {
  for (let page = 1, lastPage = 1; page <= lastPage; page += 1) {
    const answer = await fetchNotifications({ page, per_page: 100 }, options)
    const found = answer.data.find((notification) => notification.id === id)
    if (found) return found
    lastPage = readPaging(answer).last_page
  }
  return undefined
}

const newest = (id: number) => getNotificationById(id, { requireFresh: true })

export const markAsRead = (id: number) =>
  post(path`/notifications/${id}/read`, null).catch(
    recoverLostResponse(async () => (await newest(id))?.isRead),
  )
export const deleteNotification = (id: number) =>
  del(path`/notifications/${id}`, null)
    .catch(ignoreNotFound(undefined))
    .catch(recoverLostResponse(async () => !(await newest(id))))
