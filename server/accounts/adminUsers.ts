import { createUser, publicUser, setPassword, signOutOthers, users } from './accounts'
import type { User } from './records'
import {
  type Body,
  type Feature,
  type Request,
  Refusal,
  bodyOf,
  idOf,
  invalid,
  notFound,
  texts,
  userOf,
} from '../http'
import { isTrue, listPage } from '../lists'
import { fileAddress, keepFile } from '../media'
import type { Store } from '../store'

const firstNames = [
  'An',
  'Bình',
  'Chi',
  'Dũng',
  'Giang',
  'Hà',
  'Hùng',
  'Lan',
  'Linh',
  'Mai',
  'Nam',
  'Ngọc',
]
const lastNames = ['Nguyễn', 'Trần', 'Lê', 'Phạm', 'Hoàng', 'Vũ', 'Đặng', 'Bùi', 'Đỗ', 'Ngô']

/** Enough learners for a list of more than ten pages. Three a day have joined, the last ones today. */
function seedLearners(store: Store) {
  const count = lastNames.length * firstNames.length
  for (const [i, last] of lastNames.entries()) {
    for (const [j, first] of firstNames.entries()) {
      const number = i * firstNames.length + j + 1
      const daysAgo = Math.floor((count - number) / 3)
      createUser(store, {
        name: `${last} ${first}`,
        email: `learner${number}@example.com`,
        is_active: (i + j) % 7 !== 0,
        created_at: new Date(Date.now() - daysAgo * 86_400_000).toISOString(),
      })
    }
  }
}

async function fieldsOf(
  store: Store,
  body: Body,
  id?: number,
): Promise<Partial<User> & { email: string }> {
  const { name, email } = texts(body, 'name', 'email')
  const isTaken = users(store).find((user) => user.email === email && user.id !== id)
  if (isTaken) throw invalid({ email: ['Email này đã được sử dụng'] })
  const { avatar, role } = body
  return {
    name,
    email,
    role: role === 'admin' ? 'admin' : 'user',
    is_active: isTrue(body.is_active),
    ...(avatar instanceof File && { avatar: await keepFile(avatar, 'avatars') }),
  }
}

export const adminUsers: Feature = {
  name: 'admin-users',
  seed: seedLearners,

  routes({ admin }, store) {
    const table = users(store)
    /** The administration shows the picture at its full address. */
    const show = (c: Request, user: User) => ({
      ...publicUser(user, store),
      avatar: fileAddress(c, user.avatar),
    })
    const found = (c: Request) => {
      const user = table.get(idOf(c))
      if (!user) throw notFound()
      return user
    }

    /** Nobody locks themselves out: the one who does may be the only administrator. */
    const other = (c: Request) => {
      const user = found(c)
      if (user.id === userOf(c).id) {
        throw new Refusal(422, 'Bạn không thể khóa hoặc xóa tài khoản của chính mình')
      }
      return user
    }

    admin.get('/users', (c) => {
      const { data, meta } = listPage(c, table.all(), {
        search: ['name', 'email'],
        sortable: ['name', 'email', 'created_at'],
      })
      return c.json({ data: data.map((user) => show(c, user)), meta })
    })
    admin.post('/users', async (c) => {
      const body = await bodyOf(c)
      const { password } = texts(body, 'password')
      const user = createUser(store, { ...(await fieldsOf(store, body)), password })
      return c.json({ data: show(c, user) }, 201)
    })
    admin.post('/users/:id', async (c) => {
      const user = found(c)
      const { id } = user
      const fields = await fieldsOf(store, await bodyOf(c), id)
      if (!fields.is_active || fields.role !== 'admin') other(c)
      // Anybody enters a learner's account: through the stand-in for Google, or with a link from the mails.
      if (fields.role === 'admin' && user.role !== 'admin') signOutOthers(store, user, c)
      return c.json({ data: show(c, table.update(id, fields)!) })
    })
    admin.post('/users/:id/toggle-active', (c) => {
      const { id, is_active } = other(c)
      return c.json({ data: show(c, table.update(id, { is_active: !is_active })!) })
    })
    admin.post('/users/:id/change-password', async (c) => {
      const { new_password } = texts(await bodyOf(c), 'new_password')
      if (new_password.length < 6) throw new Refusal(422, 'Mật khẩu phải có ít nhất 6 ký tự')
      setPassword(store, found(c), new_password, c)
      return c.json({ message: 'Đã đổi mật khẩu' })
    })
    admin.delete('/users/:id', (c) => {
      table.remove(other(c).id)
      return c.json({ message: 'Đã xóa' })
    })
  },
}
