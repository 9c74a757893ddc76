/*
 * Checks how the web client recognizes the local host, marks offline copies during an update,
 * registers push tokens and offers its installation. Each test gets a newly connected local
 * server. Results are read from where they end up: the offline database, local storage, the
 * recorded requests or the rendered page.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { elearningDb } from '@/offline/db'
import { pushTokenKey } from '@/session/pushToken'
import { updateCurrentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { AuthProvider } from '@/session/AuthProvider'
import { PushTokenRegistrar } from './PushTokenRegistrar'
import { PwaInstallPrompt } from './PwaInstallPrompt'
import { isLocalHost } from './localhost'
import { applyAppUpdate } from './update'

const cloud = vi.hoisted(() => ({ fetchWebPushToken: vi.fn<() => Promise<string | undefined>>() }))
vi.mock('@/platform/push', () => cloud)

let server: ReturnType<typeof connectLocalServer>
beforeEach(() => {
  server = connectLocalServer()
})

test('recognizes localhost and loopback addresses as the local host', () => {
  const names = ['localhost', '[::1]', '127.0.0.1', '127.000.000.001']
  const others = ['127.0.0.256', '127.1', '128.0.0.1', 'localhost.example', '127.0.0.1.example']
  expect([...names, ...others].filter(isLocalHost)).toEqual(names)
})

test('marks the offline copies as stale during an update, and keeps them until they can be replaced', async () => {
  const updated_at = new Date().toISOString()
  const row = { entity_type: 'course', entity_id: 1, data: { name: 'Travel' }, updated_at }
  await (await elearningDb.open()).put('entities', row)
  await applyAppUpdate()
  const copies = await (await elearningDb.open()).getAll('entities')
  // Only the time moves back to the epoch; the row and its course data must survive.
  expect(copies).toEqual([{ ...row, updated_at: '1970-01-01T00:00:00.000Z' }])
})

test('registers the push token again after each change of the user record', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const posts = () => server.requests.filter(({ path }) => path === '/fcm-tokens')
  cloud.fetchWebPushToken.mockRejectedValueOnce(new Error('Permission denied'))
  const user = await signInAs('learner')
  render(
    <AuthProvider>
      <PushTokenRegistrar />
    </AuthProvider>,
  )
  await waitFor(() => expect(log).toHaveBeenCalled())
  expect([posts(), localStorage.getItem(pushTokenKey)]).toEqual([[], null])

  cloud.fetchWebPushToken.mockResolvedValue('device')
  const refused = server.replaceResponse('/fcm-tokens', 500)
  updateCurrentUser(user.id, { name: 'Anh' })
  // The first error came from the denied permission, the second from the 500 response. Neither may
  // leave a token in local storage, which gets it only after the server has accepted it.
  await waitFor(() => expect(log).toHaveBeenCalledTimes(2))
  expect(localStorage.getItem(pushTokenKey)).toBeNull()
  refused.mockRestore()
  updateCurrentUser(user.id, { name: 'Mai' })
  await waitFor(() => expect(localStorage.getItem(pushTokenKey)).toBe('device'))
  expect(posts().at(-1)).toMatchObject({ method: 'POST', body: { token: 'device' } })
})

test('remembers that the offer to install was closed, until the client is installed', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  render(<PwaInstallPrompt />)
  const offer = () => {
    fireEvent(window, new Event('beforeinstallprompt'))
    // The prompt shows an offer 3000 ms after the event. `act` lets React render the state that
    // the timer sets.
    act(() => void vi.advanceTimersByTime(3000))
  }
  const isDismissed = () => localStorage.getItem('pwa-install-dismissed') === 'true'
  offer()
  fireEvent.click(screen.getByRole('button', { name: 'Đóng' }))
  expect([screen.queryByRole('region'), isDismissed()]).toEqual([null, true])
  // The dismissal is checked only when the prompt's module loads, so its listener is still there
  // and a second event shows the offer again.
  offer()
  expect(screen.getByRole('region')).toBeVisible()
  // The installation also removes the listener for offers, so an offer sent after this point would
  // not appear.
  fireEvent(window, new Event('appinstalled'))
  expect([screen.queryByRole('region'), isDismissed()]).toEqual([null, false])
})
