import { pagingOf } from '@/api/responses'
import { type Query, del, getList, path, post, unlessDone, unlessGone } from '@/api/request'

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

export const fetchNotifications = (query: Query, options?: { mustBeNew: boolean }) =>
  getList<Notification>(path`/notifications`, 'Error fetching notifications:', query, options)

/** The API lists notifications but answers none alone, so this looks through the pages. */
export async function getNotificationById(
  id: number,
  options?: { mustBeNew: boolean },
): Promise<Notification | undefined> {
  for (let page = 1, lastPage = 1; page <= lastPage; page += 1) {
    const answer = await fetchNotifications({ page, per_page: 100 }, options)
    const found = answer.data.find((notification) => notification.id === id)
    if (found) return found
    lastPage = pagingOf(answer).last_page
  }
  return undefined
}

const newest = (id: number) => getNotificationById(id, { mustBeNew: true })

export const markAsRead = (id: number) =>
  post(path`/notifications/${id}/read`, null).catch(
    unlessDone(async () => (await newest(id))?.isRead),
  )
export const deleteNotification = (id: number) =>
  del(path`/notifications/${id}`, null)
    .catch(unlessGone(undefined))
    .catch(unlessDone(async () => !(await newest(id))))
