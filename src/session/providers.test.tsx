import { act, renderHook, screen, waitFor } from '@testing-library/react'
import { type ReactNode, use } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { announcePageReopened } from '@/ui/pageReopened'
import { AuthProvider } from './AuthProvider'
import { ChecklistProvider, useChecklist } from './ChecklistProvider'
import { GamificationContext, GamificationProvider } from './GamificationProvider'
import { NotificationProvider, useNotifications } from './NotificationProvider'
import { SocialProvider, useSocial } from './SocialProvider'
import { updateCurrentUser, setUser } from './user'
import { announceUserChange } from './userChange'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await signInAs('learner')
})

const inside =
  (Provider: (props: { children: ReactNode }) => ReactNode) =>
  ({ children }: { children: ReactNode }) => (
    <AuthProvider>
      <Provider>{children}</Provider>
    </AuthProvider>
  )

/** Answers one path in the server's place; everything else still reaches the server. */
function answer(path: string, respond: () => Response | Promise<Response>) {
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

test('one failed read leaves the other figures, and the next user finds none', async () => {
  answer('/rewards/wallet', () => Response.json({}, { status: 500 }))
  const { result } = renderHook(() => use(GamificationContext)!, {
    wrapper: inside(GamificationProvider),
  })
  await waitFor(() => expect(result.current.loading).toBe(false))
  expect(result.current.experience).toBeUndefined()

  await act(() => result.current.loadGamificationDataOnDemand())
  expect(result.current).toMatchObject({
    experience: { total_xp: 260, current_level: 3 },
    checkinStatus: { checked_in: false },
    walletInfo: undefined,
    loading: false,
  })
  expect(result.current.achievements).toHaveLength(2)

  const asked = server.requests.length
  await act(() => result.current.loadGamificationDataOnDemand())
  expect(server.requests).toHaveLength(asked)

  await signOut()
  expect(result.current.experience).toBeUndefined()
  expect(result.current.achievements).toEqual([])
})

test('another experience toast starts the three and a half seconds anew', async () => {
  vi.useFakeTimers()
  const { result } = renderHook(() => use(GamificationContext)!, {
    wrapper: inside(GamificationProvider),
  })
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  act(() => result.current.showXpNotification(50))
  await pass(2000)
  act(() => result.current.showXpNotification(20, 'Điểm danh'))
  await pass(3000)
  expect(screen.getByText('+20 XP')).toBeVisible()
  expect(screen.getByText('Điểm danh')).toBeVisible()
  await pass(500)
  expect(screen.queryByText(/XP/)).toBeNull()
  vi.useRealTimers()
})

test('what was asked for under another user is dropped', async () => {
  const stats = createDeferred<Response>()
  answer('/social/stats', () => stats.promise)
  const { result } = renderHook(useSocial, { wrapper: inside(SocialProvider) })
  await act(async () => void result.current.loadSocialStatsOnDemand())
  expect(result.current.loading).toBe(true)

  await signOut()
  await act(async () => stats.resolve(Response.json({ success: true, data: { rank: 1 } })))
  expect(result.current.socialStats).toBeUndefined()
  expect(result.current.loading).toBe(false)
})

test('refused and failed follow counters keep the ones before', async () => {
  const { result } = renderHook(useSocial, { wrapper: inside(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toMatchObject({ followers_count: 7, following_count: 4 })

  const refused = answer('/social/stats', () => Response.json({ success: false }))
  await act(() => result.current.refreshStats())
  expect(result.current.error).toBeUndefined()
  refused.mockRestore()

  answer('/social/stats', () => Response.json({ message: 'Bận' }, { status: 503 }))
  await act(() => result.current.refreshStats())
  expect(result.current).toMatchObject({ error: 'Bận', socialStats: { followers_count: 7 } })
})

test('follow counters of an earlier visit are renewed online', async () => {
  const stats = (rank: number, headers = {}) =>
    Response.json({ success: true, data: { rank } }, { headers })
  const old = answer('/social/stats', () => stats(9, { [cachedResponseHeader]: 'true' }))
  const { result } = renderHook(useSocial, { wrapper: inside(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toEqual({ rank: 9 })
  old.mockRestore()
  answer('/social/stats', () => stats(1))
  act(() => void window.dispatchEvent(new Event('online')))
  await waitFor(() => expect(result.current.socialStats).toEqual({ rank: 1 }))
})

test('follow counters that failed are asked for by the pages that show them, not with every page', async () => {
  const failing = answer('/social/stats', () => Response.json({}, { status: 500 }))
  const { result } = renderHook(useSocial, { wrapper: inside(SocialProvider) })
  await act(() => result.current.loadSocialStatsOnDemand())
  failing.mockClear()
  await act(async () => announcePageReopened())
  expect(failing).not.toHaveBeenCalled()

  failing.mockRestore()
  await act(() => result.current.loadSocialStatsOnDemand())
  expect(result.current.socialStats).toMatchObject({ followers_count: 7 })
})

test('today’s items load with the user, follow each change of the record, and are ticked off', async () => {
  const { result } = renderHook(useChecklist, { wrapper: inside(ChecklistProvider) })
  await waitFor(() => expect(result.current.getTodayPendingCount()).toBe(3))
  const [first] = result.current.todayItems

  await act(() => result.current.toggleChecklistItem(first!.id))
  expect(result.current.getTodayPendingCount()).toBe(2)
  expect(result.current.getTodayCompletedCount()).toBe(1)

  await act(() => result.current.createMultipleChecklist({ types: ['exam', 'story'], days: 7 }))
  expect(result.current.checklists.map((checklist) => checklist.type)).toEqual(['exam', 'story'])
  expect(result.current.todayItems).toHaveLength(5)

  const today = () => server.requests.filter(({ path }) => path === '/checklist-items/today').length
  const before = today()
  await act(async () => updateCurrentUser(1, { name: 'Anh' }))
  await waitFor(() => expect(today()).toBe(before + 1))

  await signOut()
  expect(result.current.hasChecklists()).toBe(false)
})

test('a list that was on its way during a tick does not take it back', async () => {
  const { result } = renderHook(useChecklist, { wrapper: inside(ChecklistProvider) })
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

test('a refused change of a plan tells its caller the server’s text and changes nothing', async () => {
  const { result } = renderHook(useChecklist, { wrapper: inside(ChecklistProvider) })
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

test('checklists outside their provider are a mistake', () => {
  expect(() => renderHook(useChecklist)).toThrow(
    'useChecklist must be used within a ChecklistProvider',
  )
  expect(renderHook(useSocial).result.current).toBeUndefined()
})

test('a notification is found on whatever page it stands, read and deleted', async () => {
  const { result } = renderHook(useNotifications, { wrapper: inside(NotificationProvider) })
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
