import { upgradeWebSocket } from '@hono/node-server'
import { demoAccounts, findUserByToken, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import {
  type Feature,
  type Request,
  Refusal,
  readBody,
  idFromPath,
  notFound,
  requiredTexts,
  signedInUser,
} from '../http'
import { paginateRows } from '../lists'
import type { Row, Store, Table } from '../store'

export interface Notification extends Row {
  /** One learner; without one it is for everybody, or for those with the role. */
  user_id: number | null
  role?: User['role'] | null
  type: string
  title: string
  message: string
  is_read: boolean
  sender_id: number | null
  created_at: string
}

/** What one reader did with a notification for several. */
interface Mark extends Row {
  user_id: number
  notification_id: number
  is_read: boolean
  is_deleted: boolean
}

/** How far a user has looked: newer notifications count until they are read. The row has the user's id. */
interface Seen extends Row {
  last_id: number
}

export const notifications = (store: Store): Table<Notification> => store.table('notifications')
const marks = (store: Store): Table<Mark> => store.table('notification_marks')
const seen = (store: Store): Table<Seen> => store.table('seen_notifications')

/** What a user finds in the list: their own, and what went to all of them since they joined. */
function ownNotifications(store: Store, user: User): Notification[] {
  const ofUser = marks(store).filter((row) => row.user_id === user.id)
  return notifications(store)
    .all()
    .flatMap((row) => {
      if (row.user_id !== null) return row.user_id === user.id ? row : []
      const mark = ofUser.find(({ notification_id }) => notification_id === row.id)
      const isMeant = (!row.role || row.role === user.role) && row.created_at >= user.created_at
      return isMeant && !mark?.is_deleted ? { ...row, is_read: mark?.is_read ?? false } : []
    })
}

function mark(store: Store, { id }: User, notification_id: number, change: Partial<Mark>) {
  const old = marks(store).find(
    (row) => row.user_id === id && row.notification_id === notification_id,
  )
  const start = { user_id: id, notification_id, is_read: false, is_deleted: false }
  if (old) marks(store).update(old.id, change)
  else marks(store).insert({ ...start, ...change })
}

const unreadCount = (store: Store, user: User) => {
  const last = seen(store).get(user.id)?.last_id ?? 0
  return ownNotifications(store, user).filter((row) => !row.is_read && row.id > last).length
}

/** The open channels, each a function that sends its user's count anew. */
const channels = new Set<() => void>()
export const announce = () => channels.forEach((send) => send())

export function notify(
  store: Store,
  userId: number | null,
  fields: Pick<Notification, 'type' | 'title' | 'message'> & Partial<Notification>,
) {
  notifications(store).insert({
    is_read: false,
    sender_id: null,
    created_at: new Date().toISOString(),
    ...fields,
    user_id: userId,
  })
  announce()
}

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()

export const notificationFeature: Feature = {
  name: 'notifications',

  seed(store) {
    const [learner, admin] = demoAccounts.map((email) =>
      users(store).find((u) => u.email === email)!,
    )
    const first: [string, string, string, number, boolean?][] = [
      ['system', 'Chào mừng bạn!', 'Hãy chọn một khóa học để bắt đầu.', 24 * 40, true],
      ['course', 'Bài học mới', 'Khóa học của bạn vừa có thêm bài luyện nghe.', 50],
      ['achievement', 'Thành tích mới', 'Bạn đã học ba ngày liên tiếp. Giữ vững nhé!', 5],
      ['reminder', 'Đến giờ ôn tập', 'Một vài từ vựng đang chờ bạn ôn lại hôm nay.', 0.5],
    ]
    for (const [type, title, message, hours, is_read = false] of first) {
      const sender_id = type === 'course' ? admin!.id : null
      notify(store, learner!.id, {
        type,
        title,
        message,
        is_read,
        sender_id,
        created_at: hoursAgo(hours),
      })
    }
  },

  routes({ learner, site }, store) {
    const ownOf = (c: Request) => {
      const row = ownNotifications(store, signedInUser(c)).find(({ id }) => id === idFromPath(c))
      if (!row) throw notFound()
      return row
    }

    learner.get('/notifications', (c) => {
      const own = ownNotifications(store, signedInUser(c))
      const { data, meta } = paginateRows(c, own.toReversed(), { filters: ['is_read'] })
      const rows = data.map(({ id, type, title, message, is_read, sender_id, created_at }) => {
        const sender = sender_id === null ? undefined : users(store).get(sender_id)
        return {
          id,
          type,
          title,
          message,
          isRead: is_read,
          createdAt: created_at,
          sender: sender && { name: sender.name },
        }
      })
      return c.json({ data: rows, meta })
    })

    learner.post('/notifications/:id/read', (c) => {
      const { id, user_id } = ownOf(c)
      if (user_id === null) mark(store, signedInUser(c), id, { is_read: true })
      else notifications(store).update(id, { is_read: true })
      announce()
      return c.json({ message: 'Đã đọc' })
    })

    learner.delete('/notifications/:id', (c) => {
      const { id, user_id } = ownOf(c)
      if (user_id === null) mark(store, signedInUser(c), id, { is_deleted: true })
      else notifications(store).remove(id)
      announce()
      return c.json({ message: 'Đã xóa' })
    })

    const listener = (c: Request) => {
      const user = findUserByToken(store, c.req.header('Authorization'))
      if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
      return user
    }

    // Sends the caller a notification, to see the bell change.
    site.post('/local/notifications', async (c) => {
      const { title, message } = requiredTexts(await readBody(c), 'title', 'message')
      notify(store, listener(c).id, { type: 'system', title, message })
      return c.json({}, 201)
    })

    // These two stand in for the cloud document that holds the count. A page says who it is with its
    // first message, because a browser's WebSocket sends no headers.
    site.get(
      '/local/unread-count',
      upgradeWebSocket(() => {
        let send: (() => void) | undefined
        return {
          onMessage({ data }, socket) {
            const user = findUserByToken(store, String(data))
            if (!user) return socket.close(4401)
            send = () => socket.send(String(unreadCount(store, user)))
            channels.add(send)
            send()
          },
          onClose() {
            if (send) channels.delete(send)
          },
        }
      }),
    )
    site.delete('/local/unread-count', (c) => {
      const { id } = listener(c)
      const last_id = Math.max(
        0,
        ...notifications(store)
          .all()
          .map((row) => row.id),
      )
      seen(store).insert({ id, last_id })
      announce()
      return c.json({})
    })
  },
}
