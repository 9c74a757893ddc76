import { type ReactNode, createContext, use, useEffect, useMemo } from 'react'
import { type RequestOptions, accessTokenKey, apiClient, transcriptionClient } from '@/api/client'
import type { User } from '@/records/user'
import {
  blockingRequest,
  getRecord,
  mayHaveSucceeded,
  path,
  post,
  statusOf,
  withTimeout,
} from '@/api/request'
import { stored } from '@/api/stored'
import { loadSignInService, prepareSignIn } from '@/platform/identity'
import { useRetryOnline } from '@/ui/useLoaded'
import { signInWithGoogle } from './google'
import {
  type AuthResponse,
  currentUser,
  showEditedUserFromOtherTab,
  readStoredUser,
  setUser,
  useSession,
  withStoredFields,
} from './user'
import { announceUserChange, createSameUserCheck } from './userChange'

async function loginWithToken(token: string, user: User) {
  // After an expired session, users go on with the open page, so their data must stay on the device.
  const isSameUser = user.id === currentUser()?.id
  if (!isSameUser) await announceUserChange()
  stored.set(accessTokenKey, token)
  setUser(isSameUser ? withStoredFields(user) : user)
  useSession.setState({ hasExpired: false })
}

/** Signs the user out on this device, without a request to the server. */
export async function forgetUser({ inAllTabs = false } = {}) {
  // The empty token tells other tabs to sign out, too. They keep their page when a token is only
  // removed, because the session may have expired.
  if (inAllTabs) stored.set(accessTokenKey, '')
  // Remove the token before the clean-ups. Otherwise, a request that the server refuses in the meantime
  // would ask for the password.
  stored.remove(accessTokenKey)
  await announceUserChange()
  setUser(null)
}

const signInWith = async (request: Promise<AuthResponse>) => {
  const response = await request
  await loginWithToken(response.token, response.user)
  return response
}

const requestLogin = (email: string, password: string) =>
  post<AuthResponse>(path`/login`, null, { email, password }, blockingRequest)

let wasResponseLost = false

/**
 * Handles the failure of a request that sets a password. If a response was lost, the password may
 * already be set, and the server would refuse every further try. Signing in with the password shows
 * whether it is set.
 */
export const recoverBySigningIn =
  (email: string, password: string) =>
  async (failure: unknown): Promise<AuthResponse> => {
    wasResponseLost ||= mayHaveSucceeded(failure)
    if (!wasResponseLost) throw failure
    return withTimeout(requestLogin(email, password)).catch(() => {
      throw failure
    })
  }

const operations = {
  async register(name: string, email: string, password: string, nativeLanguage: string) {
    const body = { name, email, password, native_language: nativeLanguage }
    const registration = post<AuthResponse>(path`/register`, null, body, blockingRequest)
    await signInWith(registration.catch(recoverBySigningIn(email, password)))
  },
  async login(email: string, password: string) {
    await signInWith(requestLogin(email, password))
  },
  loginWithToken,
  loginWithGoogle: (nativeLanguage: string) =>
    signInWith(signInWithGoogle('login', nativeLanguage)),
  registerWithGoogle: (nativeLanguage: string) =>
    signInWith(signInWithGoogle('register', nativeLanguage)),
  async logout() {
    try {
      await post(path`/logout`, null, undefined, blockingRequest)
    } catch (failure) {
      if (statusOf(failure) !== 401) throw failure // 401: the token has already expired, so sign out anyway
    }
    await forgetUser({ inAllTabs: true })
    try {
      await (await loadSignInService()).signOut()
    } catch (failure) {
      console.error('Sign out error:', failure)
    }
  },
  setUser,
  updateUser: (user: User) => setUser(user),
}

export type AuthContext = typeof operations & { user: User | null; loading: boolean }

const Context = createContext<AuthContext | null>(null)

/** How long the start waits for the server before it shows the stored user, in milliseconds. */
const maxStartDelay = 2000

/** The stored record, while the start shows it because the server hasn't responded yet. */
let provisionalUser: User | null = null

/** Without a response, or with a temporary server error, the user may still be signed in. */
const isServerUnavailable = (status?: number) =>
  status === undefined || status === 429 || status >= 500

const fetchUser = (options?: Pick<RequestOptions, 'timeout' | 'requireFresh'>) =>
  getRecord<User>(path`/user`, null, undefined, options)

/**
 * Returns a function that checks whether another tab has signed out or in since. Storage events
 * aren't enough for that: this tab may still be starting, and then it doesn't know its user yet.
 */
function createTokenChangeCheck() {
  const token = stored.get(accessTokenKey)
  return () => stored.get(accessTokenKey) !== token
}

/** Fetches the signed-in user again. After a failure, the current user stays. */
export async function refreshUser(): Promise<User> {
  const isSameUser = createSameUserCheck()
  const hasTokenChanged = createTokenChangeCheck()
  const userAtStart = currentUser()
  const hasStoredUser = Boolean(userAtStart ?? readStoredUser())
  const options = hasStoredUser
    ? { requireFresh: true } // a cached response is no newer
    : blockingRequest
  const { data } = await fetchUser(options)
  if (!isSameUser()) return data // somebody else has signed in, so don't store the record
  // The record changed during this request, so the response may be stale: fetch again.
  const wasUserEditedMeanwhile = ![userAtStart, provisionalUser].includes(currentUser())
  if (wasUserEditedMeanwhile || hasTokenChanged()) return refreshUser()
  setUser(withStoredFields(data))
  useSession.setState({ refreshFailure: undefined })
  return data
}

async function refreshOrRestoreUser(): Promise<void> {
  if (!stored.get(accessTokenKey)) return setUser(null)
  const isSameUser = createSameUserCheck()
  const hasTokenChanged = createTokenChangeCheck()
  try {
    await refreshUser()
  } catch (failure) {
    if (!isSameUser()) return
    useSession.setState({ refreshFailure: failure })
    const isUserShown = currentUser() !== null
    if (isUserShown) return // the learner may be working, so `checkToken` asks for the password if the token has expired
    if (hasTokenChanged()) return refreshOrRestoreUser()
    const status = statusOf(failure)
    if (status === 401) stored.remove(accessTokenKey)
    // Continue with the stored user, so that offline lessons stay available.
    setUser(isServerUnavailable(status) ? readStoredUser() : null)
  }
}

/**
 * A 401 response can also mean a wrong course password. Only a 401 from "/user" means that the
 * token has expired.
 */
async function findOutIfExpired() {
  const token = stored.get(accessTokenKey)
  const status = await fetchUser().then(() => undefined, statusOf)
  const isSameToken = stored.get(accessTokenKey) === token
  if (status === 401 && isSameToken) useSession.setState({ hasExpired: true })
}

let tokenCheck: Promise<void> | undefined

/** Checks the token after a 401 response. Requests that fail at the same time share one check. */
function checkToken(failure: unknown) {
  const { user, hasExpired } = useSession.getState()
  if (statusOf(failure) !== 401 || !user || hasExpired || !stored.get(accessTokenKey)) return
  tokenCheck ??= findOutIfExpired().finally(() => (tokenCheck = undefined))
}

const readSignedInUser = () => (stored.get(accessTokenKey) ? readStoredUser() : null)

function showStoredUser() {
  const user = readSignedInUser()
  if (!user) return
  setUser(user)
  provisionalUser = currentUser()
  useSession.setState({ loading: false })
}

let sessionRestore: Promise<void> | undefined

/** Restores the signed-in user. The app calls this function at the start, before the first render. */
export function restoreSession() {
  if (sessionRestore) return sessionRestore
  const timer = setTimeout(showStoredUser, maxStartDelay)
  sessionRestore = refreshOrRestoreUser().finally(() => {
    clearTimeout(timer)
    provisionalUser = null
    sessionRestore = undefined
    useSession.setState({ loading: false })
  })
  return sessionRestore
}

/**
 * Returns the user who has signed in in another tab, or null if the server refuses the new token. If the
 * server can't be reached, the record that the other tab has stored tells who this is.
 */
const fetchTokenOwner = () =>
  fetchUser().then(
    ({ data }) => data,
    (failure: unknown) => (statusOf(failure) === 401 ? null : readStoredUser()),
  )

/**
 * Reloads this tab when the user has signed out in another tab, or somebody else has signed in
 * there. Otherwise this tab would save one person's work with another person's token. If the
 * session has only expired, the page stays, and the user can sign in again in either tab.
 */
async function followTokenOfOtherTab({ key, oldValue, newValue }: StorageEvent) {
  const user = currentUser()
  if (key !== accessTokenKey || !user) return
  // `forgetUser` empties the token before it removes it. Only the first event may start a reload:
  // Chromium can hang if a second reload follows at once.
  if (oldValue === '') return
  const hasSignedOut = newValue === ''
  const tokenOwner = newValue ? await fetchTokenOwner() : null
  const isOtherUser = tokenOwner !== null && tokenOwner.id !== user.id
  if (hasSignedOut || isOtherUser) window.location.reload()
  else useSession.setState({ hasExpired: !tokenOwner })
}

/**
 * Reloads a page that the browser restores from its memory, for example after "Back", if its user has
 * signed out since. Storage events don't reach such a page while it is in memory.
 */
function reloadRestoredPageAfterUserChange({ persisted }: PageTransitionEvent) {
  if (persisted && readSignedInUser()?.id !== currentUser()?.id) window.location.reload()
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const { user, loading, refreshFailure } = useSession()
  useRetryOnline(refreshFailure, refreshOrRestoreUser)

  useEffect(() => {
    for (const client of [apiClient, transcriptionClient]) client.onFailure = checkToken
    prepareSignIn().catch((error: unknown) => console.error('Google sign-in is not ready:', error))
    if (useSession.getState().loading) void restoreSession()
    const controller = new AbortController()
    const { signal } = controller
    window.addEventListener('storage', followTokenOfOtherTab, { signal })
    window.addEventListener('pageshow', reloadRestoredPageAfterUserChange, { signal })
    window.addEventListener('storage', showEditedUserFromOtherTab, { signal })
    return () => controller.abort()
  }, [])

  const value = useMemo(() => ({ ...operations, user, loading }), [user, loading])
  return <Context value={value}>{children}</Context>
}

/** Returns the signed-in user and the functions to sign in and out. */
export const useAuth = () => use(Context)!
