import { act, cleanup, renderHook } from '@testing-library/react'
import fc from 'fast-check'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiFailure } from '@/api/client'
import type { Course } from '@/records/course'
import { requestRetry } from '@/ui/retry'
import { useCourseList } from './courseHooks'
import { courseService } from './courseService'

type Page = Awaited<ReturnType<typeof courseService.getList>>

interface Request {
  search: string
  /** The page as it was on the server when the request arrived. */
  page: Page
  resolve: (page: Page) => void
  reject: (error: ApiFailure) => void
}

const perPage = 2
const firstQuery = { search: '', page: 1 }

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] })
})
afterEach(() => void vi.useRealTimers())

/** A search for "0" finds the courses with even ids, a search for "1" the others. */
const findCourses = (ids: number[], search: string) =>
  ids.filter((id) => !search || id % 2 === Number(search))

function createPage(ids: number[], { search, page }: typeof firstQuery) {
  const found = findCourses(ids, search)
  const last_page = Math.max(1, Math.ceil(found.length / perPage))
  return {
    data: found.slice((page - 1) * perPage, page * perPage).map((id) => ({ id }) as Course),
    meta: { current_page: page, last_page, total: found.length },
    fromCache: false,
  }
}

const eventNames = [
  ...(['scroll', 'scroll', 'search', 'new course', 'online', 'second', 'retry'] as const),
  ...(['response', 'response', 'response', 'lost response', 'lost response', 'refusal'] as const),
]
/** An event, and a number that chooses one of the running requests, for example. */
type Step = [name: (typeof eventNames)[number], pick: number]

/**
 * Plays events to the course list of a device with or without a copy of its first page. The events of
 * one group happen before React renders.
 */
async function play(groups: Step[][], hasCopy: boolean) {
  cleanup()
  let query = firstQuery
  /** The ids of the server's courses: now, before the latest change, and so on. */
  const states = [[1, 2, 3, 4, 5, 6]]
  const requests: Request[] = []
  vi.spyOn(courseService, 'getList').mockImplementation((params, { force } = {}) => {
    const requested = params as typeof firstQuery
    const response = new Promise<Page>((resolve, reject) =>
      requests.push({
        search: requested.search,
        page: createPage(states[0]!, requested),
        resolve,
        reject,
      }),
    )
    if (force || !hasCopy || requested.search || requested.page > 1) return response
    response.catch(() => {})
    const copy = { ...createPage([1, 2, 3, 4], requested), fromCache: true, stale: true }
    return Promise.resolve({ ...copy, newer: response } as Page)
  })

  const { result, rerender } = renderHook(
    (props: typeof firstQuery) => {
      const list = useCourseList(props)
      const isComplete = Number(list.meta?.current_page) >= props.page
      // Each render says why courses are missing. An error is of this search and its missing page.
      expect(isComplete || list.loading || list.error !== null).toBe(true)
      if (list.error) expect([isComplete, list.error.message]).toEqual([false, props.search])
      return list
    },
    { initialProps: query },
  )
  const end = (pick: number, endRequest: (request: Request) => void) =>
    requests.splice(pick % requests.length, 1).forEach(endRequest)
  const actions: Record<Step[0], (pick: number) => void> = {
    scroll() {
      const { current_page = 1, last_page = 1 } = result.current.meta ?? {}
      if (current_page < last_page) query = { ...query, page: current_page + 1 }
    },
    search: (pick) => void (query = { search: ['', '0', '1'][pick % 3]!, page: 1 }),
    'new course'(pick) {
      const ids = states[0]!
      states.unshift(ids.toSpliced(pick % ids.length, 0, ids.length + 1))
    },
    online: () => window.dispatchEvent(new Event('online')),
    second: () => vi.advanceTimersByTime(1000),
    retry: requestRetry,
    response: (pick) => end(pick, ({ page, resolve }) => resolve(page)),
    'lost response': (pick) => end(pick, ({ search, reject }) => reject(new ApiFailure(search))),
    refusal: (pick) =>
      end(pick, ({ search, reject }) =>
        reject(new ApiFailure(search, { status: 502, data: null })),
      ),
  }
  const run = async (...group: Step[]) => {
    await act(async () => {
      for (const [name, pick] of group) {
        actions[name](pick)
        await new Promise(setImmediate)
      }
    })
    await act(async () => rerender(query))
    // Nothing may wait for a request that has already ended.
    if (result.current.loading) expect(requests).not.toEqual([])
  }

  for (const group of groups) await run(...group)
  for (const name of ['response', 'online', 'second', 'retry'] as const) {
    await run([name, 0])
    for (let i = 0; i < 100 && requests.length; i++) await run(['response', 0])
  }
  const { data, meta, ...state } = result.current
  expect(state).toMatchObject({ loading: false, error: null, fromCache: false })
  // Nobody tells the device about later changes, but its pages must be from the same time.
  const found = states
    .map((ids) => findCourses(ids, query.search))
    .find((ids) => ids.length === meta?.total)
  const shownCount = Math.max(query.page, meta!.current_page!) * perPage
  expect(data!.map(({ id }) => id)).toEqual(found?.slice(0, shownCount))
}

test('shows the courses that the server has, whatever happens while they load', async () => {
  const step = fc.tuple(fc.constantFrom(...eventNames), fc.nat(99))
  const groups = fc.array(fc.array(step, { minLength: 1, maxLength: 3 }), { maxLength: 15 })
  await fc.assert(fc.asyncProperty(groups, fc.boolean(), play), { numRuns: 300 })
})
