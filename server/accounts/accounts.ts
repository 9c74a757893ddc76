import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import {
  type Feature,
  Refusal,
  type Context,
  readBody,
  invalidFieldsError,
  notFound,
  ownAddress,
  readRequiredTexts,
  signedInUser,
} from '../http'
import type { Row, Store, Table } from '../store'
import type { User } from './records'

interface Session extends Row {
  /** The token's hash. */
  token: string
  user_id: number
}

interface Reset extends Session {
  /** In milliseconds. */
  expires_at: number
}

// A small `N` makes hashing faster but less secure. This server has only demo accounts, and every test creates some.
const hashPassword = (password: string, salt = randomBytes(16).toString('hex')) =>
  `${salt}:${scryptSync(password, salt, 32, { N: 1024 }).toString('hex')}`

const isCorrectPassword = (password: string, storedHash: string | null) =>
  storedHash !== null &&
  timingSafeEqual(
    Buffer.from(hashPassword(password, storedHash.split(':')[0])),
    Buffer.from(storedHash),
  )

export const users = (store: Store): Table<User> => store.table('users')
const sessions = (store: Store): Table<Session> => store.table('sessions')
const resets = (store: Store): Table<Reset> => store.table('password_resets')

const newToken = () => randomBytes(24).toString('hex')
/** Tokens are long and random, so their hashes are safe without a salt. */
const hashToken = (token: unknown) => createHash('sha256').update(String(token)).digest('hex')

function findSession(store: Store, header: string | undefined) {
  const token = hashToken(header?.replace(/^Bearer /, ''))
  return sessions(store).find((row) => row.token === token)
}

export const findUserByToken = (store: Store, header: string | undefined) => {
  const session = findSession(store, header)
  const user = session && users(store).get(session.user_id)
  return user?.is_active ? user : undefined
}

/** Functions of other features that add fields to responses with a user, such as the user's level. */
const userDetails: ((user: User, store: Store) => object)[] = []
export const registerUserResponseFields = (detail: (typeof userDetails)[number]) =>
  userDetails.push(detail)

export function toUserResponse(user: User, store: Store) {
  const { password: _, ...record } = user
  return Object.assign(record, ...userDetails.map((detail) => detail(user, store)))
}

function signIn(store: Store, user: User) {
  if (!user.is_active) throw new Refusal(403, 'Tài khoản đã bị vô hiệu hóa')
  const token = newToken()
  sessions(store).insert({ token: hashToken(token), user_id: user.id })
  return { token, user: toUserResponse(user, store) }
}

export function createUser(store: Store, fields: Partial<User> & { email: string }): User {
  return users(store).insert({
    name: fields.email,
    avatar: null,
    role: 'user',
    is_active: true,
    native_language: 'vi',
    course_active: null,
    created_at: new Date().toISOString(),
    ...fields,
    password: fields.password ? hashPassword(fields.password) : null,
    referral_code: randomBytes(4).toString('hex').toUpperCase(),
  })
}

/** Ends the user's sessions and reset links, except for the session that sent the request `c`. */
export function signOutOtherSessions(store: Store, { id }: User, c?: Context) {
  const currentSession = findSession(store, c?.req.header('Authorization'))
  sessions(store).removeWhere((row) => row.user_id === id && row !== currentSession)
  resets(store).removeWhere((row) => row.user_id === id)
}

export function setPassword(store: Store, user: User, password: string, c?: Context): User {
  signOutOtherSessions(store, user, c)
  return users(store).update(user.id, { password: hashPassword(password) })!
}

export const demoAccounts = ['learner@example.com', 'admin@example.com']

/**
 * Activates the demo accounts and sets their password. Runs at every start, because the server then prints these
 * accounts with this password.
 */
export function setDemoPassword(store: Store, password: string) {
  for (const email of demoAccounts) {
    const user = findUserByEmail(store, email)
    if (!user) continue
    // `setPassword` ends all sessions. Skip it if possible, so that people stay signed in after a restart.
    if (!isCorrectPassword(password, user.password)) setPassword(store, user, password)
    users(store).update(user.id, { is_active: true })
  }
}

const normalizeEmail = (email: unknown) => String(email).trim().toLowerCase()

export const findUserByEmail = (store: Store, email: unknown) =>
  users(store).find((user) => normalizeEmail(user.email) === normalizeEmail(email))

/** Deletes all sessions and reset links from an older database, because it contains their tokens without hashing. */
export const clearTokens: Feature = {
  name: 'hashed-tokens',

  seed(store) {
    for (const table of [sessions(store), resets(store)]) table.removeWhere(() => true)
  },

  routes() {},
}

export const accounts: Feature = {
  name: 'accounts',

  seed(store) {
    const [learner, admin] = demoAccounts as [string, string]
    createUser(store, { name: 'Minh Anh', email: learner })
    createUser(store, { name: 'Quản trị', email: admin, role: 'admin' })
  },

  routes({ open, learner }, store) {
    users(store).owns(sessions(store), 'user_id')
    users(store).owns(resets(store), 'user_id')

    open.post('/login', async (c) => {
      const { email, password } = readRequiredTexts(await readBody(c), 'email', 'password')
      const user = findUserByEmail(store, email)
      if (!user || !isCorrectPassword(password, user.password)) {
        throw new Refusal(401, 'Email hoặc mật khẩu không đúng')
      }
      return c.json(signIn(store, user))
    })

    open.post('/register', async (c) => {
      const body = await readBody(c)
      const { name, email, password } = readRequiredTexts(body, 'name', 'email', 'password')
      if (findUserByEmail(store, email))
        throw invalidFieldsError({ email: ['Email này đã được đăng ký'] })
      const native_language = String(body.native_language ?? 'vi')
      return c.json(
        signIn(store, createUser(store, { name, email, password, native_language })),
        201,
      )
    })

    // The local stand-in for Google uses the email address as identity token. Anybody can send one, so administrators
    // can't sign in this way.
    const signInWithGoogle = (canRegister: boolean) => async (c: Context) => {
      const { id_token: email } = readRequiredTexts(await readBody(c), 'id_token')
      const user = findUserByEmail(store, email)
      if (user?.role === 'admin') throw new Refusal(403, 'Quản trị viên đăng nhập bằng mật khẩu')
      if (!user && !canRegister) throw notFound('Tài khoản chưa được đăng ký')
      return c.json(signIn(store, user ?? createUser(store, { email })))
    }
    open.post('/login/google', signInWithGoogle(false))
    open.post('/register/google', signInWithGoogle(true))

    open.post('/forgot-password', async (c) => {
      const { email } = readRequiredTexts(await readBody(c), 'email')
      const user = findUserByEmail(store, email)
      if (!user) throw notFound('Không tìm thấy tài khoản')
      const token = newToken()
      resets(store).insert({
        token: hashToken(token),
        user_id: user.id,
        expires_at: Date.now() + 3_600_000,
      })
      const query = new URLSearchParams({ token, email: user.email })
      // Only the terminal shows this mail, because the link lets anybody sign in. Don't print the plain email address:
      // a line break in it could forge a further line.
      console.log(`Mail: reset the password at ${ownAddress.url}/reset-password?${query}`)
      return c.json({ status: 'success' })
    })

    /** Returns the user whose password this link can reset, or undefined if the link is invalid or expired. */
    const findUserByResetLink = ({ token, email }: Record<string, unknown>) => {
      const tokenHash = hashToken(token)
      const reset = resets(store).find(
        (row) => row.token === tokenHash && row.expires_at > Date.now(),
      )
      const user = users(store).get(reset?.user_id ?? 0)
      return user?.email === email ? user : undefined
    }

    open.post('/verify-reset-token', async (c) =>
      c.json({ valid: Boolean(findUserByResetLink(await readBody(c))) }),
    )

    open.post('/reset-password', async (c) => {
      const body = await readBody(c)
      const user = findUserByResetLink(body)
      if (!user) throw new Refusal(422, 'Liên kết không hợp lệ hoặc đã hết hạn')
      const { password } = readRequiredTexts(body, 'password')
      if (password.length < 8)
        throw invalidFieldsError({ password: ['Mật khẩu phải có ít nhất 8 ký tự'] })
      if (password !== body.password_confirmation) {
        throw invalidFieldsError({ password: ['Mật khẩu không khớp'] })
      }
      return c.json(signIn(store, setPassword(store, user, password)))
    })

    learner.post('/change-password', async (c) => {
      const user = signedInUser(c)
      const { current_password, new_password } = readRequiredTexts(
        await readBody(c),
        'current_password',
        'new_password',
      )
      if (!isCorrectPassword(current_password, user.password)) {
        throw invalidFieldsError({ current_password: ['Mật khẩu hiện tại không đúng'] })
      }
      setPassword(store, user, new_password, c)
      return c.json({ message: 'Đã đổi mật khẩu' })
    })

    learner.get('/user', (c) => c.json({ data: toUserResponse(signedInUser(c), store) }))

    learner.post('/logout', (c) => {
      sessions(store).remove(findSession(store, c.req.header('Authorization'))!.id)
      return c.json({ message: 'Đã đăng xuất' })
    })
  },
}
