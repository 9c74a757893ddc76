import { act, renderHook, waitFor } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test, vi } from 'vitest'
import { ApiFailure, apiClient } from '@/api/client'
import { trackSave } from '@/api/runningSaves'
import type { Course } from '@/records/course'
import { announceUserChange } from '@/session/userChange'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { createDeferred } from '@/testing/deferred'
import {
  preloadCourses,
  useCourseBySlug,
  useCourseCacheUpdates,
  useCourseList,
} from './courseHooks'
import { courseService } from './courseService'
import { courseState, courseStore } from './courseStore'
import { clearDatabase } from './db'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  await clearDatabase()
  courseStore.resetStoreState()
  server.requests.length = 0
})

test('appends the next page of a search, and ignores the response to an older search', async () => {
  const { result, rerender } = renderHook(useCourseList, {
    initialProps: { search: '', page: 1 },
  })
  expect(result.current.loading).toBe(true)
  await waitFor(() => expect(result.current.data).toHaveLength(6))
  rerender({ search: '', page: 2 })
  await waitFor(() => expect(result.current.data).toHaveLength(12))
  const refused = server.refuseLoads()
  rerender({ search: '', page: 3 })
  await waitFor(() => expect(result.current.error).not.toBeNull())
  expect(result.current.data).toHaveLength(12)
  refused.mockRestore()
  rerender({ search: 'x', page: 1 })
  rerender({ search: '', page: 3 })
  await waitFor(() => expect(result.current).toMatchObject({ error: null, loading: false }))

  const slow = createDeferred<Awaited<ReturnType<typeof courseService.getList>>>()
  vi.spyOn(courseService, 'getList').mockReturnValueOnce(slow.promise)
  rerender({ search: 'x', page: 1 })
  rerender({ search: 'travel', page: 1 })
  rerender({ search: 'du lich', page: 1 })
  await waitFor(() => expect(result.current.data).toMatchObject([{ slug: 'travel' }]))
  slow.resolve({ data: [], meta: {}, fromCache: false })
  await Promise.resolve()
  expect(result.current.data).toHaveLength(1)
})

test('replaces a stale first page after the next page has been added', async () => {
  const getList = vi.spyOn(courseService, 'getList')
  const newer = createDeferred<NonNullable<Awaited<ReturnType<typeof courseService.getList>>>>()
  const createPage = (...ids: number[]) => ({
    data: ids.map((id) => ({ id }) as Course),
    meta: { current_page: ids[0], last_page: 3 },
    fromCache: false,
  })
  getList.mockResolvedValueOnce({ ...createPage(1, 4), stale: true, newer: newer.promise })
  const { result, rerender } = renderHook(useCourseList, { initialProps: { page: 1 } })
  const getIds = () => result.current.data?.map(({ id }) => id)
  await waitFor(() => expect(getIds()).toEqual([1, 4]))
  getList.mockResolvedValueOnce(createPage(2))
  rerender({ page: 2 })
  await waitFor(() => expect(getIds()).toEqual([1, 4, 2]))
  newer.resolve(createPage(1, 5))
  await waitFor(() => expect(getIds()).toEqual([1, 5, 2]))
  expect(result.current).toMatchObject({ loading: false, meta: { current_page: 2 } })
})

test('refreshes all pages or none when the network returns, because a course may have moved to another page', async () => {
  const getList = vi.spyOn(courseService, 'getList')
  let pages = [[1, 2], [3, 4], [5]]
  let isOffline = true
  let lostPage: unknown
  getList.mockImplementation(async ({ page } = {}) => {
    const createResult = () => ({
      data: pages[Number(page) - 1]!.map((id) => ({ id }) as Course),
      meta: { current_page: Number(page), last_page: 3 },
      fromCache: false,
    })
    if (page === lostPage) throw new ApiFailure('offline')
    if (!isOffline) return createResult()
    const newer = Promise.reject(new ApiFailure('offline'))
    newer.catch(() => {})
    return { ...createResult(), stale: true, newer }
  })
  const { result, rerender } = renderHook(useCourseList, { initialProps: { page: 1 } })
  const expectCourses = (...ids: number[]) =>
    waitFor(() => expect(result.current.data?.map(({ id }) => id)).toEqual(ids))
  await expectCourses(1, 2)
  rerender({ page: 2 })
  await expectCourses(1, 2, 3, 4)

  pages = [
    [2, 3],
    [4, 5],
  ]
  isOffline = false
  lostPage = 1
  getList.mockClear()
  window.dispatchEvent(new Event('online'))
  await waitFor(() => expect(getList).toHaveBeenCalledTimes(2))
  await act(() => new Promise((done) => setTimeout(done, 50)))
  await expectCourses(1, 2, 3, 4)
  lostPage = undefined
  await expectCourses(2, 3, 4, 5)
})

test('loads the list again after a save that was still running when the page opened', async () => {
  const save = createDeferred()
  trackSave(save.promise)
  const { result } = renderHook(() => useCourseList({ search: 'du lich', page: 1 }))
  await waitFor(() => expect(result.current.data).toHaveLength(1))
  const [course] = result.current.data!
  server.replaceResponse('/courses', 200, { data: [{ ...course, is_favorite: true }] })
  save.resolve()
  await waitFor(() => expect(result.current.data).toMatchObject([{ is_favorite: true }]))
})

test('replaces an old copy during a save, and loads the list once more after the save', async () => {
  const createList = (name: string) => ({
    data: [{ id: 1, name } as Course],
    meta: {},
    fromCache: false,
  })
  const save = createDeferred()
  trackSave(save.promise)
  vi.spyOn(courseService, 'getList')
    .mockResolvedValueOnce({
      ...createList('Old'),
      stale: true,
      newer: Promise.resolve(createList('New')),
    })
    .mockResolvedValueOnce(createList('After the save'))
  const { result } = renderHook(() => useCourseList())
  await waitFor(() => expect(result.current.data).toMatchObject([{ name: 'New' }]))
  save.resolve()
  await waitFor(() => expect(result.current.data).toMatchObject([{ name: 'After the save' }]))
})

test('shows the cached list, and replaces it after five minutes or when the network returns', async () => {
  const renderList = () => renderHook(() => useCourseList({ search: 'du lich', page: 1 })).result
  const initialList = renderList()
  await waitFor(() => expect(initialList.current.data).toHaveLength(1))
  await waitFor(async () =>
    expect(await courseService.isStale('list', { search: 'du lich', page: 1 })).toBe(false),
  )
  const [course] = initialList.current.data!
  const returnCorrectedCourse = () =>
    server.replaceResponse('/courses', 200, { data: [{ ...course, name: 'Corrected' }] })
  returnCorrectedCourse()
  const now = Date.now()
  vi.spyOn(Date, 'now').mockReturnValue(now + 4 * 60_000)
  const listAfterFourMinutes = renderList()
  await waitFor(() => expect(listAfterFourMinutes.current.data).toEqual([course]))
  expect(server.requests).toHaveLength(1)
  vi.spyOn(Date, 'now').mockReturnValue(now + 6 * 60_000)
  server.replaceResponse('/courses', 503, { offline: true })
  const listAfterSixMinutes = renderList()
  await waitFor(() => expect(server.requests).toHaveLength(2))
  await waitFor(() =>
    expect(listAfterSixMinutes.current).toMatchObject({ data: [course], error: null }),
  )
  returnCorrectedCourse()
  window.dispatchEvent(new Event('online'))
  await waitFor(() =>
    expect(listAfterSixMinutes.current.data).toMatchObject([{ name: 'Corrected' }]),
  )
  // The list is now up to date, so it must not load again when the network returns.
  const load = vi.spyOn(courseStore, 'fetchCourseList')
  window.dispatchEvent(new Event('online'))
  expect(load).not.toHaveBeenCalled()
})

test('shows a preloaded list that arrives between the first render and its effects', async () => {
  const preloaded = createDeferred<Awaited<ReturnType<typeof courseService.getList>>>()
  vi.spyOn(courseService, 'getList').mockReturnValueOnce(preloaded.promise)
  void preloadCourses({ page: 1 })
  function Courses() {
    const { loading } = useCourseList({ page: 1 })
    useLayoutEffect(() => preloaded.resolve({ data: [], meta: {}, fromCache: false }), [])
    return loading ? 'loading' : 'loaded'
  }
  // Outside `act`, React runs the effects in a task of their own, as in a browser.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false)
  const container = document.createElement('div')
  const root = createRoot(container)
  root.render(<Courses />)
  await waitFor(() => expect(container).toHaveTextContent('loaded'))
  root.unmount()
  vi.unstubAllGlobals()
})

test('sends one request when two components load the same course', async () => {
  const both = renderHook(() => [useCourseBySlug('travel'), useCourseBySlug('travel')])
  await waitFor(() => expect(both.result.current[0]!.error).not.toBeNull())
  expect(both.result.current[1]!.error).toBe(both.result.current[0]!.error)
  expect(server.requests).toHaveLength(1)
})

test('does not reuse the previous user’s running request after a user change', async () => {
  const firstRequest = courseStore.getCourseBySlug('everyday-conversations')
  await announceUserChange()
  await Promise.all([firstRequest, courseStore.getCourseBySlug('everyday-conversations')])
  expect(server.requests).toHaveLength(2)
})

test('loads the whole course when only a shorter copy from a list is cached', async () => {
  await courseService.getList()
  const { result } = renderHook(() =>
    useCourseBySlug('everyday-conversations', { requireFullData: true }),
  )
  await waitFor(() => expect(result.current.data?.units).toHaveLength(2))
  expect(result.current).toMatchObject({ fromCache: false, loading: false })

  // After the server has refused a finished lesson, the copy has changed.
  await courseService.updateCachedEntity(1, { name: 'Changed' })
  courseState.setState({ refusals: 1 })
  await waitFor(() => expect(result.current.data?.name).toBe('Changed'))
})

test('shows lessons from another device when the learner returns to the app, and keeps the course while the server is unavailable', async () => {
  const { result } = renderHook(() =>
    useCourseBySlug('everyday-conversations', { requireFullData: true }),
  )
  const getCount = () => result.current.data?.progress?.completed_lessons_count
  await waitFor(() => expect(getCount()).toBe(3))
  await apiClient.post('/lessons-progress', { lesson_id: 4, study_time: 60, completed: 1 })
  const returnToApp = () => {
    server.requests.length = 0
    document.dispatchEvent(new Event('visibilitychange'))
    return waitFor(() => expect(server.requests).toHaveLength(1))
  }
  const offline = server.goOffline()
  await returnToApp()
  await waitFor(() => expect(result.current.loading).toBe(false))
  expect(result.current).toMatchObject({ error: null, data: { slug: 'everyday-conversations' } })
  offline.mockRestore()
  server.requests.length = 0
  window.dispatchEvent(new Event('online'))
  await waitFor(() => expect(getCount()).toBe(4))
  expect(server.requests).toHaveLength(1)

  await apiClient.delete('/courses/1/enroll')
  await returnToApp()
  await waitFor(() =>
    expect(result.current).toMatchObject({ data: null, error: expect.anything() }),
  )
})

test('adds study time to a lesson of a course that is given by slug or id', async () => {
  await courseService.getById(1)
  const { updateStudyTime, markLessonStarted } = renderHook(useCourseCacheUpdates).result.current
  const getProgress = (course: Course) =>
    course.units![0]!.topics![0]!.lessons![0]!.lesson_progresses
  await courseService.updateLessonProgressInCache(1, 1, { study_time: '45' })
  expect(getProgress(await updateStudyTime('everyday-conversations', 1, 30))).toMatchObject([
    { study_time: 75, completed: true },
  ])
  expect(getProgress(await markLessonStarted(1, 1, 'now'))).toMatchObject([{ started_at: 'now' }])
  await expect(updateStudyTime('1', 1, 5)).rejects.toThrow('not found in cache')
})
