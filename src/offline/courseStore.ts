/*
 * Runs course operations through the course service and publishes their progress in a zustand
 * store that also works outside components. Tracked calls go through `trackRequest`, which files
 * the promise, the loading flag and the error under one string key. Lookups by id or slug pass
 * through `shareRequest` first, which may hand back a promise that is already running.
 * Invalidating and editing cached copies is passed straight to the service, without tracking here.
 * A change of user puts the state back to its initial value.
 */
import { devtools } from 'zustand/middleware'
import { createStore } from 'zustand/vanilla'
import type { Query } from '@/api/request'
import { onUserChange } from '@/session/userChange'
import { courseService } from './courseService'
import type { ReadOptions } from './entityCache'

/**
 * The state of the store through which pages load courses. It contains the running requests, so
 * that components that need the same course share one, and the errors of failed requests.
 */
interface State {
  requests: ReadonlyMap<string, Promise<unknown>>
  loadingStates: ReadonlySet<string>
  /**
   * An error stays here after its request has ended, until the next operation with the same key
   * starts or the state is reset.
   */
  errors: ReadonlyMap<string, Error>
  /**
   * The number of finished lessons that the server has refused to record. Pages reload their course
   * when this number changes.
   */
  refusals: number
}

/**
 * Serves as the starting state and as the value for a reset, so these collections must never be
 * changed in place. The setters below work on copies for that reason.
 */
const initialState: State = {
  requests: new Map(),
  loadingStates: new Set(),
  errors: new Map(),
  refusals: 0,
}

export const courseState = createStore<State>()(
  devtools(() => initialState, { name: 'course-store', enabled: true }),
)

/**
 * The kind is part of the key, so id 12 (`id:12`) and slug "12" (`slug:12`) stay apart. List keys
 * depend on the order of the properties: `{ page: 2, search: 'a' }` and `{ search: 'a', page: 2 }`
 * give different keys.
 */
export function courseStoreKey(kind: string, argument: unknown): string {
  if (kind === 'list') return `list:${JSON.stringify(argument ?? {})}`
  return kind === 'slug' || kind === 'id' ? `${kind}:${String(argument)}` : ''
}

/** Returns a copy of the map with this entry, or without the entry if the value is null. */
function withEntry<K, V>(map: ReadonlyMap<K, V>, key: K, value: V | null): ReadonlyMap<K, V> {
  // Subscribers compare by reference, so a changed map must be a new object. Deleting a key that
  // doesn't exist is harmless.
  const copy = new Map(map)
  if (value === null) copy.delete(key)
  else copy.set(key, value)
  return copy
}

function setLoading(key: string, isLoading: boolean) {
  courseState.setState(({ loadingStates }) => {
    const keys = new Set(loadingStates)
    if (isLoading) keys.add(key)
    else keys.delete(key)
    return { loadingStates: keys }
  })
}

const setError = (key: string, error: Error | null) =>
  courseState.setState(({ errors }) => ({ errors: withEntry(errors, key, error) }))

const setRequest = (key: string, request: Promise<unknown> | null) =>
  courseState.setState(({ requests }) => ({ requests: withEntry(requests, key, request) }))

/** Runs an operation and publishes its request, loading flag and error in the state. */
function trackRequest<Result>(kind: string, argument: unknown, operation: () => Promise<Result>) {
  const key = courseStoreKey(kind, argument)
  const runOperation = async () => {
    setLoading(key, true)
    // A retry clears the error of the previous attempt before the new result is known.
    setError(key, null)
    try {
      // The `await` matters: without it, a rejection would bypass the catch block, and the finally
      // block would run while the operation is still going.
      return await operation()
    } catch (error) {
      console.error(`Error in courseStore operation ${kind}:${asText(argument)}:`, error)
      setError(key, error as Error)
      // The caller gets the rejection as well as the state, so it has to handle the promise even
      // if a component shows the error.
      throw error
    } finally {
      setLoading(key, false)
      setRequest(key, null)
    }
  }
  // Runs up to the `await` at once, so the loading flag is already set when this returns. The
  // finally block runs after the operation's promise settles, and so removes the entry that the
  // next line adds.
  const request = runOperation()
  setRequest(key, request) // until the operation ends
  return request
}

const asText = (argument: unknown) =>
  typeof argument === 'object' ? JSON.stringify(argument) : String(argument)

/** Returns the running request for the same course, or starts one. `force` always starts a new one. */
function shareRequest<Result>(
  kind: 'id' | 'slug',
  argument: unknown,
  options: ReadOptions,
  operation: () => Promise<Result>,
) {
  // A caller that joins a running request gets its result, whatever strategy or `ttl` that caller
  // asked for. The same course requested by id and by slug counts as two requests.
  const request = courseState.getState().requests.get(courseStoreKey(kind, argument))
  if (request && !options.force) return request as Promise<Result>
  return trackRequest(kind, argument, operation)
}

const service = courseService

export const courseStore = {
  isLoading: (kind: string, argument: unknown) =>
    courseState.getState().loadingStates.has(courseStoreKey(kind, argument)),
  getError: (kind: string, argument: unknown) =>
    courseState.getState().errors.get(courseStoreKey(kind, argument)),

  getCourseById: (id: number, options: ReadOptions = {}) =>
    shareRequest('id', id, options, () => service.getById(id, options)),
  getCourseBySlug: (slug: string, options: ReadOptions = {}) =>
    shareRequest('slug', slug, options, () => service.getBySlug(slug, options)),

  _setLoading: (kind: string, argument: unknown, isLoading: boolean) =>
    setLoading(courseStoreKey(kind, argument), isLoading),
  _setError: (kind: string, argument: unknown, error: Error | null) =>
    setError(courseStoreKey(kind, argument), error),
  _executeWithState: trackRequest,

  fetchCourseList: (params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', params, () => service.getList(params, options)),
  // A missing slug gives null without a request and without touching the state.
  fetchCourseBySlug: (slug: string, options?: ReadOptions) =>
    slug ? courseStore.getCourseBySlug(slug, options) : Promise.resolve(null),
  // Ids of 0 and NaN also give null, for example when a page converts an absent route parameter to
  // a number.
  fetchCourseById: (id: number, options?: ReadOptions) =>
    id ? courseStore.getCourseById(id, options) : Promise.resolve(null),

  // The flag is added only to the key, to keep this list apart from the plain one. With `{ page: 1
  // }`, the key is `list:{"page":1,"enrolled":true}`, while the service receives `{ page: 1 }`. To
  // look up the loading flag or error, pass the extended object with its properties in this order.
  getEnrolledCourses: (params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', { ...params, enrolled: true }, () =>
      service.getEnrolledCourses(params, options),
    ),
  getFeaturedCourses: (params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', { ...params, featured: true }, () =>
      service.getFeaturedCourses(params, options),
    ),
  getCoursesByCategory: (category_id: number, params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', { ...params, category_id }, () =>
      service.getCoursesByCategory(category_id, params, options),
    ),
  searchCourses: (search: string, params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', { ...params, search }, () =>
      service.searchCourses(search, params, options),
    ),

  enrollInCourse: (id: number) => trackRequest('enroll', id, () => service.enrollInCourse(id)),
  unenrollFromCourse: (id: number) =>
    trackRequest('unenroll', id, () => service.unenrollFromCourse(id)),
  getCourseProgress: (id: number) =>
    trackRequest('progress', id, () => service.getCourseProgress(id)),
  updateCourseProgress: (id: number, progress: object) =>
    trackRequest('progress-update', id, () => service.updateCourseProgress(id, progress)),

  refetchCourseList: (params?: Query) => courseStore.fetchCourseList(params, { force: true }),
  // The options come after `force`, so a caller can override it with `force: false`.
  refetchCourseBySlug: (slug: string, options: ReadOptions = {}) =>
    courseStore.fetchCourseBySlug(slug, { force: true, ...options }),
  refetchCourseById: (id: number) => courseStore.fetchCourseById(id, { force: true }),
  // Nobody waits for a prefetch, so it sets no loading flag, and a failure ends as a warning
  // instead of a rejection.
  prefetchNextPage: (params: Query = {}) =>
    service
      .prefetch(params)
      .catch((error: unknown) => console.warn('Prefetching failed silently', error)),

  invalidateCourse: (id: number) => service.invalidateOne('id', id),
  invalidateCourseBySlug: (slug: string) => service.invalidateOne('slug', slug),
  invalidateCourseList: (params: Query = {}) => service.invalidateList(params),
  invalidateAllCourses: () => service.invalidateAll(),
  // `setState` merges, but the initial state names every field, so nothing of the old state
  // remains. Running operations aren't cancelled. They only leave the map, so the next caller
  // starts its own.
  resetStoreState: () => courseState.setState(initialState),
  isStale: service.isStale.bind(service),

  updateCachedCourse: service.updateCachedEntity.bind(service),
  updateCachedCourseBySlug: service.updateCachedEntityBySlug.bind(service),
  updateLessonProgress: service.updateLessonProgressInCache,
  updateLessonProgressBySlug: service.updateLessonProgressInCacheBySlug,
  markLessonAsCompleted: service.markLessonAsCompleted,
  markLessonAsCompletedBySlug: service.markLessonAsCompletedBySlug,
  updateMultipleLessonsProgress: service.updateMultipleLessonsProgress.bind(service),
  updateNestedProperty: service.updateNestedProperty,
}

// Reset the store when the user changes, so that the next user doesn't receive the response to a
// request of the previous user.
onUserChange('courses in memory', courseStore.resetStoreState)
