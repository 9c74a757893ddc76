import { create } from 'zustand'
import type { User } from '@/records/user'
import { stored } from '@/api/stored'
import { changeLanguage } from '@/i18n'

/** What the API answers to every successful sign-in. */
export interface AuthResponse {
  token: string
  user: User
}

/**
 * The signed-in user. Three fields of the record are kept in local storage as well, so that the active
 * course and the lesson opened last survive a restart and win over what the server returns:
 * "course_active" as decimal text, "course" (without its `units`, which can be large and nobody reads
 * there) and "recently_accessed_lesson" as JSON. The record itself is under "user", for a start that
 * reaches no server; `staleReason` is then why it reached none.
 */
export const useSession = create<{ user: User | null; loading: boolean; staleReason?: unknown }>(
  () => ({
    user: null,
    loading: true,
  }),
)

export const currentUser = () => useSession.getState().user

const userKey = 'user'
const keptFields = ['course_active', 'course', 'recently_accessed_lesson'] as const

function keepField(user: Partial<User>, field: (typeof keptFields)[number]) {
  const value = user[field]
  if (value === undefined) return
  if (value === null) return stored.remove(field)
  if (field !== 'course') return stored.set(field, JSON.stringify(value))
  const { units: _, ...course } = user.course!
  stored.set(field, JSON.stringify(course))
}

function keep(record: User, fields: Partial<User>) {
  for (const field of keptFields) keepField(fields, field)
  stored.set(userKey, JSON.stringify({ ...record, course: undefined }))
}

function show(record: User | null) {
  // Accounts from a Google sign-in may have no name yet.
  const user = record && { ...record, name: record.name ?? '' }
  // What depends on the user begins anew with another record, so the same one stays.
  if (JSON.stringify(user) !== JSON.stringify(currentUser())) useSession.setState({ user })
  if (user?.native_language !== undefined) void changeLanguage(user.native_language || 'en')
}

/** Stores a whole user record, or null for nobody. The access token stays as it is. */
export function setUser(user: User | null) {
  if (user) keep(user, user)
  else for (const field of [userKey, ...keptFields]) stored.remove(field)
  show(user)
}

/**
 * Lays changed fields over the newest record of the user with this id. Pages and late answers change
 * the record through it: it never brings an old copy back, nor a user who has left.
 */
export function updateCurrentUser(id: number, fields: Partial<User>) {
  const user = currentUser()
  if (user?.id !== id) return
  // Another tab may have changed the rest on this device, or signed the user out.
  const known = readJson<User>(userKey)
  if (known?.id === id) keep({ ...known, ...fields }, fields)
  show({ ...user, ...fields })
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

/** The server's record with the fields kept on this device laid over it. */
export function withKeptFields(user: User): User {
  const merged = { ...user }
  const courseActive = Number.parseInt(stored.get('course_active') ?? '', 10)
  if (!Number.isNaN(courseActive)) merged.course_active = courseActive
  const course = readJson<User['course']>('course')
  if (course !== undefined) merged.course = course
  const lesson = readJson<User['recently_accessed_lesson']>('recently_accessed_lesson')
  if (lesson !== undefined) merged.recently_accessed_lesson = lesson
  return merged
}

/** The user as this device last knew them. */
export function rememberedUser(): User | null {
  const user = readJson<User>(userKey)
  return user ? withKeptFields(user) : null
}

/** Shows what another tab has changed about this user. */
export function followRecord({ key }: StorageEvent) {
  const record = key === userKey ? rememberedUser() : null
  if (record && record.id === currentUser()?.id) show(record)
}
