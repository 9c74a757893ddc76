/*
 * Runs the phone shell's hooks against mocked Capacitor plugins and a local server. `Shell` mounts
 * both hooks, and the mocks record listeners and status bar calls in `plugins`, from where the
 * tests call a listener by its event name, as the phone would. `window.Capacitor` has to be set
 * before the render, because the hooks check for the shell only when they mount.
 */
import { render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { clientWithErrorPage } from '@/api/client'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { updateCurrentUser } from '@/session/user'
import { waitForToast } from '@/testing/toasts'
import { useNativePush, useStatusBarSetup } from './nativeShell'

type Listener = (event: unknown) => void
/**
 * The `vi.mock` factories are hoisted above the imports, so the state they share must be hoisted
 * too. `added` counts each call, whereas `listeners` keeps one listener per name and would hide a
 * second registration.
 */
const plugins = vi.hoisted(() => ({
  listeners: new Map<string, Listener>(),
  added: 0,
  calls: [] as unknown[],
}))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    addListener: async (name: string, listener: Listener) => {
      plugins.added += 1
      plugins.listeners.set(name, listener)
    },
    removeAllListeners: async () => plugins.listeners.clear(),
  },
}))
vi.mock('@capacitor/status-bar', () => {
  const recordCall = async (option: unknown) => plugins.calls.push(option)
  return {
    Style: { Light: 'LIGHT' },
    StatusBar: {
      setStyle: recordCall,
      setBackgroundColor: recordCall,
      setOverlaysWebView: recordCall,
    },
  }
})

function Shell() {
  useStatusBarSetup()
  useNativePush()
  return null
}

// Empties only the status bar calls. `added` goes on counting across tests, so an exact count
// holds only in the first one.
beforeEach(() => {
  plugins.calls.length = 0
})
afterEach(() => delete window.Capacitor)

async function startInShell() {
  window.Capacitor = { getPlatform: () => 'android' }
  const shell = render(<Shell />)
  await waitFor(() => expect(plugins.listeners.size).toBe(4))
  return shell
}

test('sets up the status bar and push messages in the phone shell, but not in a browser', async () => {
  render(<Shell />)
  const shell = await startInShell()
  // Shows that the render without `window.Capacitor` added nothing: if both renders had added
  // listeners, the map would still hold 4, but this count would be 8.
  expect(plugins.added).toBe(4)
  await waitFor(() =>
    expect(plugins.calls).toEqual([{ style: 'LIGHT' }, { color: '#ffffff' }, { overlay: false }]),
  )

  plugins.listeners.get('pushNotificationReceived')!({ title: 'Nhắc nhở', body: 'Đến giờ học' })
  await waitForToast('Nhắc nhở')
  expect(screen.getByText('Đến giờ học')).toBeVisible()

  shell.unmount()
  await waitFor(() => expect(plugins.listeners.size).toBe(0))
})

test('sends the push token once for each user who signs in, and never logs it', async () => {
  const server = connectLocalServer()
  const log = vi.spyOn(console, 'log')
  const error = vi.spyOn(console, 'error')
  await startInShell()
  plugins.listeners.get('registration')!({ value: 'secret-token' })
  expect(server.requests).toEqual([])

  server.replaceResponse('/fcm-tokens', 500)
  // While `onLine` is false, the sign-in sends nothing and doesn't mark the learner as attempted,
  // so the first name change below triggers the request.
  const offline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const learner = await signInAs('learner')
  offline.mockRestore()
  const findTokenRequests = () => server.requests.filter(({ path }) => path === '/fcm-tokens')
  expect(findTokenRequests()).toEqual([])
  updateCurrentUser(learner.id, { name: 'Anh' })
  // This change sends nothing: the learner's id was noted before the first request went out, and a
  // 500 response keeps it. With the admin's request, that makes 2.
  updateCurrentUser(learner.id, { name: 'Mai' })
  await waitFor(() => expect(error).toHaveBeenCalled())
  const admin = await signInAs('admin')
  await waitFor(() => expect(findTokenRequests()).toHaveLength(2))
  expect(findTokenRequests().map(({ body }) => body)).toEqual(
    [learner, admin].map(({ id }) => ({ token: 'secret-token', platform: 'android', user_id: id })),
  )
  const logged = [...log.mock.calls, ...error.mock.calls]
  expect(JSON.stringify(logged)).not.toContain('secret-token')
})

test('sends the push token again after a network failure, without opening an error page', async () => {
  const server = connectLocalServer()
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  const toErrorPage = vi.fn()
  clientWithErrorPage.onFailure = toErrorPage
  onTestFinished(() => void (clientWithErrorPage.onFailure = undefined))
  await startInShell()
  plugins.listeners.get('registration')!({ value: 'token' })
  const offline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const { id } = await signInAs('learner')
  offline.mockRestore()

  const brokenNetwork = server.goOffline()
  // The request fails without a response, so the attempt is forgotten and the next name change
  // sends the token again.
  updateCurrentUser(id, { name: 'Anh' })
  await waitFor(() => expect(error).toHaveBeenCalled())
  expect(toErrorPage).not.toHaveBeenCalled()
  brokenNetwork.mockRestore()
  updateCurrentUser(id, { name: 'Mai' })
  await waitFor(() => expect(server.requests.at(-1)).toMatchObject({ path: '/fcm-tokens' }))
})
