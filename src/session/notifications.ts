import { pagingOf } from '@/api/answers'
import { type Query, del, getList, path, post, statusOf } from '@/api/request'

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

export const fetchNotifications = (query: Query) =>
  getList<Notification>(path`/notifications`, 'Error fetching notifications:', query)

/** The API lists notifications but answers none alone, so this looks through the pages. */
export async function getNotificationById(id: number): Promise<Notification | undefined> {
  for (let page = 1, lastPage = 1; page <= lastPage; page += 1) {
    const answer = await fetchNotifications({ page, per_page: 100 })
    const found = answer.data.find((notification) => notification.id === id)
    if (found) return found
    lastPage = pagingOf(answer).last_page
  }
  return undefined
}

export const markAsRead = (id: number) => post(path`/notifications/${id}/read`, null)
/** One that another device has deleted is gone all the same. */
export const deleteNotification = (id: number) =>
  del(path`/notifications/${id}`, null).catch((failure: unknown) => {
    if (statusOf(failure) !== 404) throw failure
  })
