import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import {
  type Feature,
  Refusal,
  type Request,
  bodyOf,
  invalid,
  notFound,
  reached,
  texts,
  userOf,
} from '../http'
import type { Row, Store, Table } from '../store'
import type { User } from './records'

interface Session extends Row {
  /** Hashed. */
  token: string
  user_id: number
}

interface Reset extends Session {
  /** In milliseconds. */
  expires_at: number
}

// Cheap on purpose: these are demo accounts, and every test makes some.
const hash = (password: string, salt = randomBytes(16).toString('hex')) =>
  `${salt}:${scryptSync(password, salt, 32, { N: 1024 }).toString('hex')}`

const fits = (password: string, kept: string | null) =>
  kept !== null &&
  timingSafeEqual(Buffer.from(hash(password, kept.split(':')[0])), Buffer.from(kept))

export const users = (store: Store): Table<User> => store.table('users')
const sessions = (store: Store): Table<Session> => store.table('sessions')
const resets = (store: Store): Table<Reset> => store.table('password_resets')

const newToken = () => randomBytes(24).toString('hex')
/** Nobody can guess a token from its hash, so that one without salt will do. */
const hashOfToken = (token: unknown) => createHash('sha256').update(String(token)).digest('hex')

function findSession(store: Store, header: string | undefined) {
  const token = hashOfToken(header?.replace(/^Bearer /, ''))
  return sessions(store).find((row) => row.token === token)
}

export const findUserByToken = (store: Store, header: string | undefined) => {
  const session = findSession(store, header)
  const user = session && users(store).get(session.user_id)
  return user?.is_active ? user : undefined
}

/** Other features add what belongs to the user record, such as the level and the active course. */
const details: ((user: User, store: Store) => object)[] = []
export const addUserDetails = (detail: (typeof details)[number]) => details.push(detail)

export function publicUser(user: User, store: Store) {
  const { password: _, ...record } = user
  return Object.assign(record, ...details.map((detail) => detail(user, store)))
}

function signIn(store: Store, user: User) {
  if (!user.is_active) throw new Refusal(403, 'Tài khoản đã bị vô hiệu hóa')
  const token = newToken()
  sessions(store).insert({ token: hashOfToken(token), user_id: user.id })
  return { token, user: publicUser(user, store) }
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
    password: fields.password ? hash(fields.password) : null,
    referral_code: randomBytes(4).toString('hex').toUpperCase(),
  })
}

/** Whoever came in with the old password or a reset link is out; the session that asks for it stays. */
export function signOutOthers(store: Store, { id }: User, c?: Request) {
  const own = findSession(store, c?.req.header('Authorization'))
  sessions(store).removeWhere((row) => row.user_id === id && row !== own)
  resets(store).removeWhere((row) => row.user_id === id)
}

export function setPassword(store: Store, user: User, password: string, c?: Request): User {
  signOutOthers(store, user, c)
  return users(store).update(user.id, { password: hash(password) })!
}

export const demoAccounts = ['learner@example.com', 'admin@example.com']

/** At every start, so that what is printed there always works. */
export function setDemoPassword(store: Store, password: string) {
  for (const email of demoAccounts) {
    const user = byEmail(store, email)
    if (!user) continue
    // People stay signed in over a restart.
    if (!fits(password, user.password)) setPassword(store, user, password)
    users(store).update(user.id, { is_active: true })
  }
}

const byEmail = (store: Store, email: unknown) =>
  users(store).find((user) => user.email.toLowerCase() === String(email).trim().toLowerCase())

/** Clears the tokens of a database from when they were still stored as they are: people sign in again. */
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

  routes({ open, learner, site }, store) {
    users(store).owns(sessions(store), 'user_id')
    users(store).owns(resets(store), 'user_id')
    /** What the server would have mailed since it started. Anybody may read it, so nothing for administrators. */
    const mails: { to: string; link: string }[] = []
    site.get('/local/mails', (c) =>
      c.json(mails.filter(({ to }) => byEmail(store, to)?.role !== 'admin')),
    )

    open.post('/login', async (c) => {
      const { email, password } = texts(await bodyOf(c), 'email', 'password')
      const user = byEmail(store, email)
      if (!user || !fits(password, user.password)) {
        throw new Refusal(401, 'Email hoặc mật khẩu không đúng')
      }
      return c.json(signIn(store, user))
    })

    open.post('/register', async (c) => {
      const body = await bodyOf(c)
      const { name, email, password } = texts(body, 'name', 'email', 'password')
      if (byEmail(store, email)) throw invalid({ email: ['Email này đã được đăng ký'] })
      const native_language = String(body.native_language ?? 'vi')
      return c.json(
        signIn(store, createUser(store, { name, email, password, native_language })),
        201,
      )
    })

    // Identity tokens of the local stand-in for Google are the account's address, which anybody can send.
    const google = (isNew: boolean) => async (c: Request) => {
      const { id_token: email } = texts(await bodyOf(c), 'id_token')
      const user = byEmail(store, email)
      if (user?.role === 'admin') throw new Refusal(403, 'Quản trị viên đăng nhập bằng mật khẩu')
      if (!user && !isNew) throw notFound('Tài khoản chưa được đăng ký')
      return c.json(signIn(store, user ?? createUser(store, { email })))
    }
    open.post('/login/google', google(false))
    open.post('/register/google', google(true))

    open.post('/forgot-password', async (c) => {
      const { email } = texts(await bodyOf(c), 'email')
      const user = byEmail(store, email)
      if (!user) throw notFound('Không tìm thấy tài khoản')
      const token = newToken()
      resets(store).insert({
        token: hashOfToken(token),
        user_id: user.id,
        expires_at: Date.now() + 3_600_000,
      })
      const query = new URLSearchParams({ token, email: user.email })
      const link = `${reached.at}/reset-password?${query}`
      mails.push({ to: user.email, link })
      console.log(`Mail to ${user.email}: reset the password at ${link}`)
      return c.json({ status: 'success' })
    })

    /** Whose password a reset link changes. */
    const userOfLink = ({ token, email }: Record<string, unknown>) => {
      const sent = hashOfToken(token)
      const reset = resets(store).find((row) => row.token === sent && row.expires_at > Date.now())
      const user = users(store).get(reset?.user_id ?? 0)
      return user?.email === email ? user : undefined
    }

    open.post('/verify-reset-token', async (c) =>
      c.json({ valid: Boolean(userOfLink(await bodyOf(c))) }),
    )

    open.post('/reset-password', async (c) => {
      const body = await bodyOf(c)
      const user = userOfLink(body)
      if (!user) throw new Refusal(422, 'Liên kết không hợp lệ hoặc đã hết hạn')
      const { password } = texts(body, 'password')
      if (password.length < 8) throw invalid({ password: ['Mật khẩu phải có ít nhất 8 ký tự'] })
      if (password !== body.password_confirmation) {
        throw invalid({ password: ['Mật khẩu không khớp'] })
      }
      return c.json(signIn(store, setPassword(store, user, password)))
    })

    learner.post('/change-password', async (c) => {
      const user = userOf(c)
      const { current_password, new_password } = texts(
        await bodyOf(c),
        'current_password',
        'new_password',
      )
      if (!fits(current_password, user.password)) {
        throw invalid({ current_password: ['Mật khẩu hiện tại không đúng'] })
      }
      setPassword(store, user, new_password, c)
      return c.json({ message: 'Đã đổi mật khẩu' })
    })

    learner.get('/user', (c) => c.json({ data: publicUser(userOf(c), store) }))

    learner.post('/logout', (c) => {
      sessions(store).remove(findSession(store, c.req.header('Authorization'))!.id)
      return c.json({ message: 'Đã đăng xuất' })
    })
  },
}
