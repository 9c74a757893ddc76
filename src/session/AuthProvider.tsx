import { type ReactNode, createContext, use, useEffect, useMemo } from 'react'
import { accessTokenKey, apiClient, transcriptionClient } from '@/api/client'
import type { User } from '@/records/user'
import { get, getRecord, path, post, statusOf } from '@/api/request'
import { stored } from '@/api/stored'
import { i18n } from '@/i18n'
import { identity, prepareIdentity } from '@/platform/identity'
import { useRetryOnline } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { withGoogle } from './google'
import {
  type AuthResponse,
  currentUser,
  followRecord,
  rememberedUser,
  setUser,
  useSession,
  withKeptFields,
} from './user'
import { announceUserChange, createSameUserCheck } from './userChange'

async function loginWithToken(token: string, user: User) {
  await announceUserChange()
  stored.set(accessTokenKey, token)
  setUser(user)
}

const signInWith = async (answer: Promise<AuthResponse>) => {
  const response = await answer
  await loginWithToken(response.token, response.user)
  return response
}

const operations = {
  async register(name: string, email: string, password: string, nativeLanguage: string) {
    const body = { name, email, password, native_language: nativeLanguage }
    await signInWith(post(path`/register`, null, body))
  },
  async login(email: string, password: string) {
    await signInWith(post(path`/login`, null, { email, password }))
  },
  loginWithToken,
  loginWithGoogle: (nativeLanguage: string) => signInWith(withGoogle('login', nativeLanguage)),
  registerWithGoogle: (nativeLanguage: string) =>
    signInWith(withGoogle('register', nativeLanguage)),
  async logout() {
    try {
      await post(path`/logout`, null)
    } catch (failure) {
      if (statusOf(failure) !== 401) throw failure // 401: the token had ended already
    }
    await announceUserChange()
    stored.remove(accessTokenKey)
    setUser(null)
    try {
      await (await identity()).signOut()
    } catch (failure) {
      console.error('Sign out error:', failure)
    }
  },
  setUser,
  updateUser: (user: User) => setUser(user),
}

export type AuthContext = typeof operations & { user: User | null; loading: boolean }

const Context = createContext<AuthContext | null>(null)

/** How long a start waits for the server, with and without a user whom this device knows. */
const patience = { known: 8000, unknown: 20_000 }

/** Nobody answered, or a server that is ill: that says nothing about the user. */
const isServerUnavailable = (status?: number) =>
  status === undefined || status === 429 || status >= 500

/** The newest record of whoever is signed in. The one on show stays as it is after a failure. */
export async function refreshUser(): Promise<User> {
  const isSameUser = createSameUserCheck()
  const shown = currentUser()
  const options =
    (shown ?? rememberedUser())
      ? { timeout: patience.known, requireFresh: true }
      : { timeout: patience.unknown }
  const { data } = await getRecord<User>(path`/user`, null, undefined, options)
  if (!isSameUser()) return data
  // It may have been read before what was saved meanwhile.
  if (currentUser() !== shown) return refreshUser()
  setUser(withKeptFields(data))
  useSession.setState({ staleReason: undefined })
  return data
}

async function restoreUser() {
  if (!stored.get(accessTokenKey)) return setUser(null)
  const isSameUser = createSameUserCheck()
  try {
    await refreshUser()
  } catch (failure) {
    if (!isSameUser()) return
    useSession.setState({ staleReason: failure })
    if (currentUser()) return
    const status = statusOf(failure)
    if (status === 401) stored.remove(accessTokenKey)
    // Then the lessons on this device are still the learner's.
    setUser(isServerUnavailable(status) ? rememberedUser() : null)
  }
}

/** A refusal can mean a wrong course password or an ended token; only what "/user" answers tells. */
async function signOutIfEnded() {
  const isSameUser = createSameUserCheck()
  const status = await get(path`/user`, null).then(() => undefined, statusOf)
  if (status !== 401 || !isSameUser()) return
  await announceUserChange()
  stored.remove(accessTokenKey)
  setUser(null)
  toast.info(i18n.t('messages:unauthorized'))
}

let checking: Promise<void> | undefined

/** However many requests are refused at once, one question settles it. */
function checkToken(failure: unknown) {
  if (statusOf(failure) !== 401 || !currentUser() || !stored.get(accessTokenKey)) return
  checking ??= signOutIfEnded().finally(() => (checking = undefined))
}

let restoring: Promise<void> | undefined

/** The start begins with it before anything is drawn. */
export const restoreSession = () =>
  (restoring ??= restoreUser().finally(() => {
    restoring = undefined
    useSession.setState({ loading: false })
  }))

/**
 * Another tab signed this user out or somebody in. With somebody else this one starts anew, or it would
 * go on saving one person's work under the token of another.
 */
async function followOtherTabs({ key, newValue }: StorageEvent) {
  const user = currentUser()
  if (key !== accessTokenKey || !user) return
  const now = newValue && (await getRecord<User>(path`/user`, null).catch(() => null))
  if (!now || now.data.id !== user.id) window.location.reload()
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const { user, loading, staleReason } = useSession()
  useRetryOnline(staleReason, restoreUser)

  useEffect(() => {
    for (const client of [apiClient, transcriptionClient]) client.onFailure = checkToken
    prepareIdentity().catch((error: unknown) =>
      console.error('Google sign-in is not ready:', error),
    )
    if (useSession.getState().loading) void restoreSession()
    const watching = new AbortController()
    window.addEventListener('storage', followOtherTabs, watching)
    window.addEventListener('storage', followRecord, watching)
    return () => watching.abort()
  }, [])

  const value = useMemo(() => ({ ...operations, user, loading }), [user, loading])
  return <Context value={value}>{children}</Context>
}

/** The signed-in user and the operations that change who that is. */
export const useAuth = () => use(Context)!
