import { create } from 'zustand'
import type { User } from '@/records/user'
import { stored } from '@/api/stored'
import { changeLanguage } from '@/i18n'

/** The API's response to a successful sign-in. */
export interface AuthResponse {
  token: string
  user: User
}

/**
 * The signed-in user. If the server couldn't be reached, `refreshFailure` holds the failure, and the
 * user's record may be stale. With `hasExpired`, the server no longer accepts the access token: the
 * page stays open, and a dialog asks the user to sign in again.
 *
 * Local storage keeps the whole record under "user", for a start without a server. Three of its
 * fields also have keys of their own, and these stored values take precedence over the server's:
 * "course_active" as decimal text, "recently_accessed_lesson" as JSON, and "course" as JSON without
 * its `units`, which can be large.
 */
export const useSession = create<{
  user: User | null
  loading: boolean
  refreshFailure?: unknown
  hasExpired: boolean
}>(() => ({
  user: null,
  loading: true,
  hasExpired: false,
}))

export const currentUser = () => useSession.getState().user

const userKey = 'user'
const storedFields = ['course_active', 'course', 'recently_accessed_lesson'] as const

function storeField(user: Partial<User>, field: (typeof storedFields)[number]) {
  const value = user[field]
  if (value === undefined) return
  if (value === null) return stored.remove(field)
  if (field !== 'course') return stored.set(field, JSON.stringify(value))
  const { units: _, ...course } = user.course!
  stored.set(field, JSON.stringify(course))
}

function storeUser(record: User, fields: Partial<User>) {
  for (const field of storedFields) storeField(fields, field)
  stored.set(userKey, JSON.stringify({ ...record, course: undefined }))
}

function showUser(record: User | null) {
  // Accounts created with Google may have no name yet.
  const user = record && { ...record, name: record.name ?? '' }
  // Effects that depend on the user run again for each new object, so keep the old object if no
  // field changed.
  if (JSON.stringify(user) !== JSON.stringify(currentUser())) useSession.setState({ user })
  if (user?.native_language !== undefined) void changeLanguage(user.native_language || 'en')
}

/** Stores and shows a user record, or removes it if `user` is null. The access token stays. */
export function setUser(user: User | null) {
  if (user) storeUser(user, user)
  else for (const field of [userKey, ...storedFields]) stored.remove(field)
  showUser(user)
}

/**
 * Changes fields of the signed-in user. It does nothing if `id` belongs to another user, so late
 * responses can't affect the wrong person.
 */
export function updateCurrentUser(id: number, fields: Partial<User>) {
  const user = currentUser()
  if (user?.id !== id) return
  // Another tab may have changed other fields of the stored record, so keep those fields. If
  // another tab has signed the user out, store nothing.
  const storedUser = readJson<User>(userKey)
  if (storedUser?.id === id) storeUser({ ...storedUser, ...fields }, fields)
  showUser({ ...user, ...fields })
}

function readJson<T>(field: string): T | undefined {
  const text = stored.get(field)
  if (!text) return undefined
  try {
    return JSON.parse(text) as T
  } catch (error) {
    console.error(`Error parsing saved ${field}:`, error)
    stored.remove(field)
    return undefined
  }
}

/** Replaces fields of the server's record with those stored on this device. */
export function withStoredFields(user: User): User {
  const merged = { ...user }
  const courseActive = Number.parseInt(stored.get('course_active') ?? '', 10)
  if (!Number.isNaN(courseActive)) merged.course_active = courseActive
  const course = readJson<User['course']>('course')
  if (course !== undefined) merged.course = course
  const lesson = readJson<User['recently_accessed_lesson']>('recently_accessed_lesson')
  if (lesson !== undefined) merged.recently_accessed_lesson = lesson
  return merged
}

export function readStoredUser(): User | null {
  const user = readJson<User>(userKey)
  return user ? withStoredFields(user) : null
}

/** Handles a storage event: shows the changes that another tab has made to the user. */
export function showEditedUserFromOtherTab({ key }: StorageEvent) {
  const record = key === userKey ? readStoredUser() : null
  if (record && record.id === currentUser()?.id) showUser(record)
}
