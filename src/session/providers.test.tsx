import { act, renderHook, screen, waitFor } from '@testing-library/react'
import { type ReactNode, use } from 'react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { requestRetry } from '@/ui/retry'
import { AuthProvider } from './AuthProvider'
import { ChecklistProvider, useChecklist } from './ChecklistProvider'
import { GamificationContext, GamificationProvider } from './GamificationProvider'
import { NotificationProvider, useNotifications } from './NotificationProvider'
import { SocialProvider, useSocial } from './SocialProvider'
import { fetchExperience } from './gamification'
import { followUser, unfollowUser } from './social'
import { currentUser, updateCurrentUser, setUser } from './user'
import { announceUserChange } from './userChange'

const signal = vi.hoisted(() => ({
  followUnreadCount: vi.fn(
    (_id: number, _onCount: (count: number) => void, _onFailure: (failure: unknown) => void) =>
      () => {},
  ),
}))
vi.mock('@/platform/signal', () => signal)

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const createWrapper =
  (Provider: (props: { children: ReactNode }) => ReactNode) =>
  ({ children }: { children: ReactNode }) => (
    <AuthProvider>
      <Provider>{children}</Provider>
    </AuthProvider>
  )

/** Replaces the response to one path. All other requests reach the local server. */
function replaceResponse(path: string, respond: () => Response | Promise<Response>) {
  const { fetch } = server.app
  return vi
    .spyOn(server.app, 'fetch')
    .mockImplementation((request, ...rest) =>
      new URL(request.url).pathname === `/api${path}` ? respond() : fetch(request, ...rest),
    )
}

const signOut = () =>
  act(async () => {
    await announceUserChange()
    setUser(null)
  })

test('loads the other figures when one request fails, and clears them at the sign-out', async () => {
  replaceResponse('/rewards/wallet', () => Response.json({}, { status: 500 }))
  const { result } = renderHook(() => use(GamificationContext)!, {
    wrapper: createWrapper(GamificationProvider),
  })
  await waitFor(() => expect(result.current.loading).toBe(false))
  expect(result.current.experience).toBeUndefined()

  await act(() => result.current.loadGamificationDataOnDemand())
  expect(result.current).toMatchObject({
    experience: { total_xp: 360, current_level: 4 },
    checkinStatus: { checked_in: false },
    walletInfo: undefined,
    loading: false,
  })
  expect(result.current.achievements).toHaveLength(2)

  const requestCount = server.requests.length
  await act(() => result.current.loadGamificationDataOnDemand())
  expect(server.requests).toHaveLength(requestCount)

  await signOut()
  expect(result.current.experience).toBeUndefined()
  expect(result.current.achievements).toEqual([])
})

test('keeps the learner’s new level when an older response arrives later', async () => {
  const respondWithLevel = (current_level: number) => Response.json({ data: { current_level } })
  const olderResponse = createDeferred<Response>()
  const { fetch } = server.app
  vi.spyOn(server.app, 'fetch')
    .mockReturnValueOnce(olderResponse.promise)
    .mockResolvedValueOnce(respondWithLevel(8))
    .mockImplementation(fetch)
  const olderRequest = fetchExperience()
  await fetchExperience()
  olderResponse.resolve(respondWithLevel(7))
  await olderRequest
  expect(currentUser()!.experience).toEqual({ current_level: 8 })
})

test('shows a second experience toast for its full 3.5 seconds', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { result } = renderHook(() => use(GamificationContext)!, {
    wrapper: createWrapper(GamificationProvider),
  })
  const pass = async (milliseconds: number) => {
    // React sets its next timer only after each step.
    for (let time = 0; time < milliseconds; time += 500)
      await act(() => vi.advanceTimersByTimeAsync(500))
  }
  act(() => result.current.showXpNotification(50))
  await pass(2000)
  act(() => result.current.showXpNotification(20, 'Điểm danh'))
  await pass(3000)
  expect(screen.getByText('+20 XP')).toBeVisible()
  expect(screen.getByText('Điểm danh')).toBeVisible()
  await pass(500)
  expect(screen.queryByText(/XP/)).toBeNull()
})

test('ignores a response that arrives after the user has signed out', async () => {
  const stats = createDeferred<Response>()
  replaceResponse('/social/stats', () => stats.promise)
  const { result } = renderHook(useSocial, { wrapper: createWrapper(SocialProvider) })
  await act(async () => void result.current.loadSocialStatsOnDemand())
  expect(result.current.loading).toBe(true)

  await signOut()
  await act(async () => stats.resolve(Response.json({ success: true, data: { rank: 1 } })))
  expect(result.current.socialStats).toBeUndefined()
  expect(result.current.loading).toBe(false)
})

test('keeps the displayed follow counters when reloading them fails', async () => {
  const { result } = renderHook(useSocial, { wrapper: createWrapper(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toMatchObject({ followers_count: 7, following_count: 4 })

  const refused = replaceResponse('/social/stats', () => Response.json({ success: false }))
  await act(() => result.current.refreshStats())
  expect(result.current.error).toBeUndefined()
  refused.mockRestore()

  replaceResponse('/social/stats', () => Response.json({ message: 'Bận' }, { status: 503 }))
  await act(() => result.current.refreshStats())
  expect(result.current).toMatchObject({ error: 'Bận', socialStats: { followers_count: 7 } })
})

const stats = (rank: number, headers = {}) =>
  Response.json({ success: true, data: { rank } }, { headers })
test.each([
  ['a cached response', { rank: 9 }, () => stats(9, { [cachedResponseHeader]: 'true' })],
  ['no response', undefined, () => Promise.reject(new TypeError('Failed to fetch'))],
])('reloads the follow counters after %s when the network returns', async (_, shown, respond) => {
  const old = replaceResponse('/social/stats', respond)
  const { result } = renderHook(useSocial, { wrapper: createWrapper(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toEqual(shown)
  old.mockRestore()
  replaceResponse('/social/stats', () => stats(1))
  act(() => void window.dispatchEvent(new Event('online')))
  await waitFor(() => expect(result.current.socialStats).toEqual({ rank: 1 }))
})

test('loads the follow counters again after a failure when a page needs them, but not at every navigation', async () => {
  const failing = replaceResponse('/social/stats', () => Response.json({}, { status: 500 }))
  const { result } = renderHook(useSocial, { wrapper: createWrapper(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  failing.mockClear()
  await act(async () => requestRetry())
  expect(failing).not.toHaveBeenCalled()

  failing.mockRestore()
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toMatchObject({ followers_count: 7 })
})

test('follows and unfollows a user when only the responses to these requests are lost', async () => {
  server.loseResponses()
  expect(await followUser(9)).toEqual({ success: true })
  expect(await unfollowUser(9)).toEqual({ success: true })
})

test('loads today’s checklist items after sign-in, saves ticks, and reloads the items when the user’s record changes', async () => {
  const { result } = renderHook(useChecklist, { wrapper: createWrapper(ChecklistProvider) })
  await waitFor(() => expect(result.current.getTodayPendingCount()).toBe(3))
  const [first] = result.current.todayItems

  await act(() => result.current.toggleChecklistItem(first!.id))
  expect(result.current.getTodayPendingCount()).toBe(2)
  expect(result.current.getTodayCompletedCount()).toBe(1)

  await act(() => result.current.createMultipleChecklist({ types: ['exam', 'story'], days: 7 }))
  expect(result.current.checklists.map((checklist) => checklist.type)).toEqual(['exam', 'story'])
  expect(result.current.todayItems).toHaveLength(5)
  const [exam, story] = result.current.checklists
  await act(() => result.current.updateChecklist(story!.id, { title: 'Đọc' }))
  await act(() => result.current.deleteChecklist(exam!.id))
  expect(result.current.checklists).toMatchObject([{ id: story!.id, title: 'Đọc' }])
  expect(result.current.todayItems).toHaveLength(4)

  const today = () => server.requests.filter(({ path }) => path === '/checklist-items/today').length
  const previousCount = today()
  await act(async () => updateCurrentUser(1, { name: 'Anh' }))
  await waitFor(() => expect(today()).toBe(previousCount + 1))

  await signOut()
  expect(result.current.hasChecklists()).toBe(false)
})

test('keeps a new tick in a checklist when an older list of items arrives later', async () => {
  const { result } = renderHook(useChecklist, { wrapper: createWrapper(ChecklistProvider) })
  await waitFor(() => expect(result.current.hasChecklists()).toBe(true))
  const { fetch } = server.app
  const ticked = createDeferred()
  let lists = 0
  vi.spyOn(server.app, 'fetch').mockImplementation(async (request, ...rest) => {
    const response = await fetch(request, ...rest)
    if (request.url.endsWith('/today') && (lists += 1) === 2) await ticked.promise
    return response
  })
  await act(async () => {
    const ticking = result.current.toggleChecklistItem(1)
    const loading = result.current.fetchTodayItems()
    await ticking
    ticked.resolve()
    await loading
  })
  expect(result.current.getTodayCompletedCount()).toBe(1)
})

test('throws the server’s message and changes nothing when the server refuses to create checklists', async () => {
  const { result } = renderHook(useChecklist, { wrapper: createWrapper(ChecklistProvider) })
  await waitFor(() => expect(result.current.hasChecklists()).toBe(true))
  await act(() =>
    expect(result.current.createMultipleChecklist({ types: [], days: 7 })).rejects.toThrow(
      'Hãy chọn ít nhất một hoạt động',
    ),
  )
  expect(result.current).toMatchObject({
    error: 'Hãy chọn ít nhất một hoạt động',
    loading: false,
    checklists: [],
  })
})

test('throws an error when useChecklist is called outside its provider', () => {
  expect(() => renderHook(useChecklist)).toThrow(
    'useChecklist must be used within a ChecklistProvider',
  )
  expect(renderHook(useSocial).result.current).toBeUndefined()
})

test('follows the unread count again after the connection has failed', async () => {
  const { result } = renderHook(useNotifications, { wrapper: createWrapper(NotificationProvider) })
  const [, reportFirstCount, reportFailure] = signal.followUnreadCount.mock.lastCall!
  act(() => reportFailure(new Error('The session has expired')))
  expect(result.current.error).toBe('Failed to load notification status')

  act(requestRetry)
  const [, reportCount] = signal.followUnreadCount.mock.lastCall!
  expect(reportCount).not.toBe(reportFirstCount)
  act(() => reportCount(3))
  expect(result.current.unreadCount).toBe(3)
  expect(result.current.error).toBeUndefined()
  await signOut()
  expect(result.current.unreadCount).toBe(0)
})

test('finds a notification on any page of the list, marks it as read and deletes it', async () => {
  const { result } = renderHook(useNotifications, { wrapper: createWrapper(NotificationProvider) })
  const { getNotificationById, markAsRead, deleteNotification } = result.current
  const { fetch } = server.app
  vi.spyOn(server.app, 'fetch').mockImplementation((request, ...rest) => {
    const url = new URL(request.url)
    if (url.searchParams.has('per_page')) url.searchParams.set('per_page', '1')
    return fetch(new Request(url, request), ...rest)
  })
  expect(await getNotificationById(2)).toMatchObject({
    isRead: false,
    sender: { name: 'Quản trị' },
  })
  await markAsRead(2)
  expect(await getNotificationById(2)).toMatchObject({ isRead: true })
  await deleteNotification(2)
  expect(await getNotificationById(2)).toBeUndefined()
  await expect(markAsRead(2)).rejects.toMatchObject({ response: { status: 404 } })
})
