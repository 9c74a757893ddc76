import {
  createUser,
  findUserByEmail,
  toUserResponse,
  setPassword,
  signOutOtherSessions,
  users,
} from './accounts'
import type { User } from './records'
import {
  type Body,
  type Feature,
  type Context,
  Refusal,
  readBody,
  invalidFieldsError,
  readRequiredTexts,
  signedInUser,
  rowFromPath,
} from '../http'
import { isTrue, paginateRows } from '../lists'
import { fileUrl, storeFile } from '../media'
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

/** Adds enough learners for more than ten pages. Three of them registered each day, the last ones today. */
function seedLearners(store: Store) {
  const count = lastNames.length * firstNames.length
  const registrationsPerDay = 3
  for (const [i, lastName] of lastNames.entries()) {
    for (const [j, firstName] of firstNames.entries()) {
      const number = i * firstNames.length + j + 1
      const daysAgo = Math.floor((count - number) / registrationsPerDay)
      createUser(store, {
        name: `${lastName} ${firstName}`,
        email: `learner${number}@example.com`,
        is_active: (i + j) % 7 !== 0,
        created_at: new Date(Date.now() - daysAgo * 86_400_000).toISOString(),
      })
    }
  }
}

/** Reads the request and stores the picture that it contains. */
async function readBodyWithAvatar(c: Context): Promise<Body> {
  const { avatar, ...body } = await readBody(c)
  return avatar instanceof File ? { ...body, avatar: await storeFile(avatar, 'avatars') } : body
}

/**
 * Checks the fields of an account. Save them before anything is awaited: otherwise, two accounts could get the same email
 * address.
 */
function readUserFields(
  store: Store,
  body: Body,
  editedUserId?: number,
): Partial<User> & { email: string } {
  const { name, email } = readRequiredTexts(body, 'name', 'email')
  const userWithSameEmail = findUserByEmail(store, email)
  if (userWithSameEmail && userWithSameEmail.id !== editedUserId) {
    throw invalidFieldsError({ email: ['Email này đã được sử dụng'] })
  }
  return {
    name,
    email,
    role: body.role === 'admin' ? 'admin' : 'user',
    is_active: isTrue(body.is_active),
    ...(body.avatar !== undefined && { avatar: body.avatar as string }),
  }
}

export const adminUsers: Feature = {
  name: 'admin-users',
  seed: seedLearners,

  routes({ admin }, store) {
    const table = users(store)
    /** Admin pages need the full URL of the avatar. */
    const toResponse = (c: Context, user: User) => ({
      ...toUserResponse(user, store),
      avatar: fileUrl(c, user.avatar),
    })

    /**
     * Finds the user, but refuses the signed-in administrator. Otherwise, the only administrator could block or delete
     * their own account.
     */
    const findOtherUser = (c: Context) => {
      const user = rowFromPath(c, table)
      if (user.id === signedInUser(c).id) {
        throw new Refusal(422, 'Bạn không thể khóa hoặc xóa tài khoản của chính mình')
      }
      return user
    }

    admin.get('/users', (c) => {
      const { data, meta } = paginateRows(c, table.all(), {
        search: ['name', 'email'],
        sortable: ['name', 'email', 'created_at'],
      })
      return c.json({ data: data.map((user) => toResponse(c, user)), meta })
    })
    admin.post('/users', async (c) => {
      const body = await readBodyWithAvatar(c)
      const { password } = readRequiredTexts(body, 'password')
      const user = createUser(store, { ...readUserFields(store, body), password })
      return c.json({ data: toResponse(c, user) }, 201)
    })
    admin.post('/users/:id', async (c) => {
      const body = await readBodyWithAvatar(c)
      const user = rowFromPath(c, table)
      const { id } = user
      const fields = readUserFields(store, body, id)
      if (!fields.is_active || fields.role !== 'admin') findOtherUser(c)
      // End the sessions of a user who becomes an administrator. Anybody can sign in as a learner with the stand-in for
      // Google, and such a session would now have an administrator's rights.
      if (fields.role === 'admin' && user.role !== 'admin') signOutOtherSessions(store, user, c)
      return c.json({ data: toResponse(c, table.update(id, fields)!) })
    })
    admin.post('/users/:id/toggle-active', (c) => {
      const { id, is_active } = findOtherUser(c)
      return c.json({ data: toResponse(c, table.update(id, { is_active: !is_active })!) })
    })
    admin.post('/users/:id/change-password', async (c) => {
      const { new_password } = readRequiredTexts(await readBody(c), 'new_password')
      if (new_password.length < 6) throw new Refusal(422, 'Mật khẩu phải có ít nhất 6 ký tự')
      setPassword(store, rowFromPath(c, table), new_password, c)
      return c.json({ message: 'Đã đổi mật khẩu' })
    })
    admin.delete('/users/:id', (c) => {
      table.remove(findOtherUser(c).id)
      return c.json({ message: 'Đã xóa' })
    })
  },
}
