/*
 * Sends notifications for administrators, and lists and deletes those already stored. The sending
 * routes differ only in how they pick recipients: each passes `send` a function that turns the
 * request body into a list, and `send` calls `notify` once per entry. A message to a role or to
 * everybody is a single entry without a user, not one for each person, and the type filters of the
 * list tell these cases apart by `user_id` and `role`.
 */
import { users } from '../accounts/accounts'
import {
  type Feature,
  type Context,
  readBody,
  idFromPath,
  invalidFieldsError,
  notFound,
  readRequiredTexts,
  signedInUser,
} from '../http'
import { paginateRows } from '../lists'
import { fileUrl } from '../media'
import { sendUnreadCounts, notifications, notify } from './notifications'

/** Lets administrators send notifications to one user, several users, a role or everybody. */
export const adminNotifications: Feature = {
  name: 'admin-notifications',

  routes({ admin }, store) {
    // A null `user_id` alone doesn't mean everybody: messages to a role have it too, so `role`
    // must also be checked.
    const typeFilters: Record<
      string,
      (row: { user_id: number | null; role?: string | null }) => boolean
    > = {
      global: ({ user_id, role }) => user_id === null && !role,
      role: ({ user_id, role }) => user_id === null && Boolean(role),
      individual: ({ user_id }) => user_id !== null,
    }

    admin.get('/notifications', (c) => {
      // Reversed before paging, so that the first page starts with the rows stored last.
      const { data, meta } = paginateRows(c, notifications(store).all().toReversed(), {
        search: ['title', 'message'],
        // A missing or unknown type has no filter and leaves every row in.
        where: (row, { type }) => typeFilters[type ?? '']?.(row) ?? true,
      })
      const rows = data.map((row) => {
        // The sender can be missing or deleted. `sender` is then undefined, and the JSON response
        // omits the field.
        const sender = row.sender_id === null ? undefined : users(store).get(row.sender_id)
        return {
          id: row.id,
          title: row.title,
          content: row.message,
          is_global: typeFilters.global!(row),
          recipient_id: row.user_id,
          sender: sender && { name: sender.name, avatar: fileUrl(c, sender.avatar) },
          created_at: row.created_at,
        }
      })
      return c.json({ data: rows, meta })
    })

    admin.delete('/notifications/:id', (c) => {
      if (!notifications(store).remove(idFromPath(c))) throw notFound()
      // The deleted notification may have been unread, so the counts are sent again after the
      // removal.
      sendUnreadCounts()
      return c.json({ message: 'Đã xóa' })
    })

    // `selectRecipients` returns its complete list before the loop starts. If it throws, as for
    // the ids [3, 999] where 999 is unknown, nobody has been notified yet, not even user 3.
    async function send(c: Context, selectRecipients: (body: Record<string, unknown>) => object[]) {
      const body = await readBody(c)
      const { title, content: message } = readRequiredTexts(body, 'title', 'content')
      for (const recipient of selectRecipients(body)) {
        // An entry without `user_id` gets null here, which makes it a message to a role or, with
        // no role either, to everybody.
        const { user_id = null, role } = recipient as { user_id?: number; role?: 'user' | 'admin' }
        notify(store, user_id, {
          type: 'system',
          title,
          message,
          sender_id: signedInUser(c).id,
          role,
        })
      }
      return c.json({ message: 'Đã gửi' }, 201)
    }
    // `field` names the request field that the error belongs to, since the routes for one and for
    // several users call it differently.
    const toRecipients = (field: string, ids: unknown[]) =>
      ids.map((id) => {
        const user = users(store).get(Number(id))
        if (!user) throw invalidFieldsError({ [field]: ['Không tìm thấy người dùng'] })
        return { user_id: user.id }
      })

    admin.post('/notifications', (c) =>
      send(c, ({ recipient_id }) => toRecipients('recipient_id', [recipient_id])),
    )
    admin.post('/notifications/send-to-multiple', (c) =>
      send(c, ({ recipient_ids }) =>
        toRecipients('recipient_ids', Array.isArray(recipient_ids) ? recipient_ids : []),
      ),
    )
    admin.post('/notifications/send-by-role', (c) =>
      send(c, ({ role }) => {
        if (role !== 'user' && role !== 'admin')
          throw invalidFieldsError({ role: ['Vai trò không hợp lệ'] })
        return [{ role }]
      }),
    )
    // One empty entry, with neither user nor role, stands for everybody. An empty list would send
    // nothing.
    admin.post('/notifications/send-global', (c) => send(c, () => [{}]))
  },
}
