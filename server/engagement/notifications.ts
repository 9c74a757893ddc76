/*
 * Stores notifications for one user or for many, and pushes unread counts to connected pages over
 * WebSockets. A personal notification carries its read flag itself, while a shared one gets a
 * separate state row per user, so that one reader doesn't change it for the others.
 * `ownNotifications` merges both kinds, and the list, the lookups and the count all build on it.
 * Whatever can change a count writes to the store first and then calls `sendUnreadCounts`.
 */
import { upgradeWebSocket } from '@hono/node-server'
import { demoAccounts, findUserByToken, users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import {
  type Feature,
  type Context,
  Refusal,
  readBody,
  idFromPath,
  notFound,
  readRequiredTexts,
  signedInUser,
} from '../http'
import { paginateRows } from '../lists'
import type { Row, Store, Table } from '../store'

export interface Notification extends Row {
  /** The recipient. Null means all users, or all users with this `role`. */
  user_id: number | null
  /**
   * Has an effect only if `user_id` is null. A missing or null role addresses everyone.
   */
  role?: User['role'] | null
  type: string
  title: string
  message: string
  /**
   * Used for personal notifications. For shared ones, `ownNotifications` replaces it with the
   * user's own state.
   */
  is_read: boolean
  sender_id: number | null
  created_at: string
}

/** Whether one user has read or deleted a notification that went to several users. */
interface UserState extends Row {
  /**
   * A row appears only when the user first reads or deletes the shared notification. No row means
   * unread and not deleted.
   */
  user_id: number
  notification_id: number
  is_read: boolean
  is_deleted: boolean
}

/** The newest notification that a user has seen in the list. The row's id is the user's id. */
interface LastSeen extends Row {
  /**
   * Notifications up to and including this id no longer count in the badge, although the list can
   * still show them as unread.
   */
  last_id: number
}

export const notifications = (store: Store): Table<Notification> => store.table('notifications')
const userStates = (store: Store): Table<UserState> => store.table('notification_marks')
const lastSeen = (store: Store): Table<LastSeen> => store.table('seen_notifications')

/** Returns the notifications for this user, including those that went to all users since the registration. */
function ownNotifications(store: Store, user: User): Notification[] {
  const ownStates = userStates(store).filter((row) => row.user_id === user.id)
  return notifications(store)
    .all()
    .flatMap((row) => {
      // A personal notification is returned whatever its date or role; both are checked for shared
      // ones only.
      if (row.user_id !== null) return row.user_id === user.id ? row : []
      const state = ownStates.find(({ notification_id }) => notification_id === row.id)
      // Compares timestamps as strings, which works because ISO times in the same format sort by
      // time.
      const isForUser = (!row.role || row.role === user.role) && row.created_at >= user.created_at
      // Returns a copy with this user's read state, so the shared row itself stays unchanged.
      return isForUser && !state?.is_deleted ? { ...row, is_read: state?.is_read ?? false } : []
    })
}

/**
 * Meant for shared notifications only; the routes change personal ones directly in their table.
 */
function updateNotificationState(
  store: Store,
  { id }: User,
  notification_id: number,
  change: Partial<UserState>,
) {
  const existing = userStates(store).find(
    (row) => row.user_id === id && row.notification_id === notification_id,
  )
  // Defaults for a first change: deleting an unread notification stores it as deleted and still
  // unread. An update passes only the change, so a later deletion keeps the read flag.
  const initial = { user_id: id, notification_id, is_read: false, is_deleted: false }
  if (existing) userStates(store).update(existing.id, change)
  else userStates(store).insert({ ...initial, ...change })
}

const unreadCount = (store: Store, user: User) => {
  const lastSeenId = lastSeen(store).get(user.id)?.last_id ?? 0
  // Both conditions must hold. With 12 as the last seen id and 10, 12 and 15 unread, the count is
  // 1.
  return ownNotifications(store, user).filter((row) => !row.is_read && row.id > lastSeenId).length
}

/** Holds a function for each connected page. The function sends the current unread count to the page. */
const unreadCountSenders = new Set<() => void>()
/**
 * Each function computes the count of its own user, so calling all of them is correct even if only
 * one user is affected.
 */
export const sendUnreadCounts = () => unreadCountSenders.forEach((send) => send())

export function notify(
  store: Store,
  recipientId: number | null, // null: all users
  fields: Pick<Notification, 'type' | 'title' | 'message'> & Partial<Notification>,
) {
  // The order matters: `fields` can override the defaults, such as the seed's past `created_at`,
  // but `user_id` comes last, so the recipient argument wins.
  notifications(store).insert({
    is_read: false,
    sender_id: null,
    created_at: new Date().toISOString(),
    ...fields,
    user_id: recipientId,
  })
  // Must follow the insert, or the pages would receive the old count.
  sendUnreadCounts()
}

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()

export const notificationFeature: Feature = {
  name: 'notifications',

  seed(store) {
    const [learner, admin] = demoAccounts.map((email) =>
      users(store).find((u) => u.email === email)!,
    )
    // Each entry holds the type, title, message, age in hours and whether it is read. The oldest
    // comes first, because the list route reverses the stored order to show the newest on top.
    const initialNotifications: [string, string, string, number, boolean?][] = [
      ['system', 'Chào mừng bạn!', 'Hãy chọn một khóa học để bắt đầu.', 24 * 40, true],
      ['course', 'Bài học mới', 'Khóa học của bạn vừa có thêm bài luyện nghe.', 50],
      ['achievement', 'Thành tích mới', 'Bạn đã học ba ngày liên tiếp. Giữ vững nhé!', 5],
      ['reminder', 'Đến giờ ôn tập', 'Một vài từ vựng đang chờ bạn ôn lại hôm nay.', 0.5],
    ]
    for (const [type, title, message, hours, is_read = false] of initialNotifications) {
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
    const findOwnNotification = (c: Context) => {
      // Searching only the user's own notifications makes foreign, deleted and differently
      // addressed ones all "not found".
      const row = ownNotifications(store, signedInUser(c)).find(({ id }) => id === idFromPath(c))
      if (!row) throw notFound()
      return row
    }

    learner.get('/notifications', (c) => {
      const own = ownNotifications(store, signedInUser(c))
      // `is_read` is filtered after merging, so the filter sees this user's state for shared
      // notifications too.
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
      const { id, user_id } = findOwnNotification(c)
      // Marking the shared row itself would have no effect, since `ownNotifications` takes the
      // flag from the user's state.
      if (user_id === null) updateNotificationState(store, signedInUser(c), id, { is_read: true })
      else notifications(store).update(id, { is_read: true })
      sendUnreadCounts()
      return c.json({ message: 'Đã đọc' })
    })

    learner.delete('/notifications/:id', (c) => {
      // A shared notification is only hidden for this user, while a personal one is really
      // removed.
      const { id, user_id } = findOwnNotification(c)
      if (user_id === null)
        updateNotificationState(store, signedInUser(c), id, { is_deleted: true })
      else notifications(store).remove(id)
      sendUnreadCounts()
      return c.json({ message: 'Đã xóa' })
    })

    // The routes on `site` below identify the user from the Authorization header with this
    // function instead of `signedInUser`.
    const requireUser = (c: Context) => {
      const user = findUserByToken(store, c.req.header('Authorization'))
      if (!user) throw new Refusal(401, 'Bạn cần đăng nhập')
      return user
    }

    // Sends a notification to the signed-in user, for trying out the bell icon.
    site.post('/local/notifications', async (c) => {
      const { title, message } = readRequiredTexts(await readBody(c), 'title', 'message')
      notify(store, requireUser(c).id, { type: 'system', title, message })
      return c.json({}, 201)
    })

    // In production, a cloud service sends the unread count to the pages and resets it. Here, the next two endpoints
    // do this. A page sends its token in the first message, because browsers can't add headers to a WebSocket request.
    site.get(
      '/local/unread-count',
      upgradeWebSocket(() => {
        // Belongs to one connection and stays undefined until a valid token has arrived.
        let send: (() => void) | undefined
        return {
          onMessage({ data }, socket) {
            const user = findUserByToken(store, String(data))
            // WebSocket close codes from 4000 to 4999 are reserved for applications, so the page
            // can tell this from an ordinary disconnect.
            if (!user) return socket.close(4401)
            send = () => socket.send(String(unreadCount(store, user)))
            unreadCountSenders.add(send)
            // Gives the page its count at once, without waiting for the next change.
            send()
          },
          onClose() {
            // Stops later broadcasts from writing to a closed socket. A connection that never sent
            // a valid token has nothing to remove.
            if (send) unreadCountSenders.delete(send)
          },
        }
      }),
    )
    site.delete('/local/unread-count', (c) => {
      const { id } = requireUser(c)
      // The highest id of all users' notifications serves as the limit, since ids of others don't
      // affect this user's count. The 0 covers an empty table, where `Math.max` would return
      // -Infinity.
      const last_id = Math.max(
        0,
        ...notifications(store)
          .all()
          .map((row) => row.id),
      )
      lastSeen(store).insert({ id, last_id })
      // Brings the user's other open pages to the new count as well.
      sendUnreadCounts()
      return c.json({})
    })
  },
}
