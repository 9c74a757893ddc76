import { devtools } from 'zustand/middleware'
import { createStore } from 'zustand/vanilla'
import type { Query } from '@/api/request'
import { onUserChange } from '@/session/userChange'
import { courseService } from './courseService'
import type { ReadOptions } from './entityCache'

/**
 * Pages load courses through this store. Components that need the same course share one request.
 * The state tells which requests are running, and how the latest ones failed.
 */
interface State {
  requests: ReadonlyMap<string, Promise<unknown>>
  loadingStates: ReadonlySet<string>
  errors: ReadonlyMap<string, Error>
  /**
   * Counts the lessons that the device stored as finished and the server refused. Pages reload
   * their course when it changes.
   */
  refusals: number
}

const initialState: State = {
  requests: new Map(),
  loadingStates: new Set(),
  errors: new Map(),
  refusals: 0,
}

export const courseState = createStore<State>()(
  devtools(() => initialState, { name: 'course-store', enabled: true }),
)

export function courseStoreKey(kind: string, value: unknown): string {
  if (kind === 'list') return `list:${JSON.stringify(value ?? {})}`
  return kind === 'slug' || kind === 'id' ? `${kind}:${String(value)}` : ''
}

const withEntry = <K, V>(map: ReadonlyMap<K, V>, key: K, value: V): ReadonlyMap<K, V> =>
  new Map(map).set(key, value)

function withoutEntry<K, V>(map: ReadonlyMap<K, V>, key: K): ReadonlyMap<K, V> {
  const copy = new Map(map)
  copy.delete(key)
  return copy
}

/** Runs an operation and publishes its request, loading flag and error in the state. */
function trackRequest<Result>(kind: string, value: unknown, operation: () => Promise<Result>) {
  const key = courseStoreKey(kind, value)
  const runOperation = async () => {
    courseStore._setLoading(kind, value, true)
    courseStore._setError(kind, value, null)
    try {
      return await operation()
    } catch (error) {
      console.error(`Error in courseStore operation ${kind}:${asText(value)}:`, error)
      courseStore._setError(kind, value, error as Error)
      throw error
    } finally {
      courseStore._setLoading(kind, value, false)
      courseState.setState(({ requests }) => ({ requests: withoutEntry(requests, key) }))
    }
  }
  const request = runOperation()
  courseState.setState(({ requests }) => ({ requests: withEntry(requests, key, request) }))
  return request
}

const asText = (value: unknown) =>
  typeof value === 'object' ? JSON.stringify(value) : String(value)

/** Returns the running request for the same course, or starts one. `force` always starts a new one. */
function shareRequest<Result>(
  kind: 'id' | 'slug',
  value: unknown,
  options: ReadOptions,
  operation: () => Promise<Result>,
) {
  const request = courseState.getState().requests.get(courseStoreKey(kind, value))
  if (request && !options.force) return request as Promise<Result>
  return trackRequest(kind, value, operation)
}

const service = courseService

export const courseStore = {
  isLoading: (kind: string, value: unknown) =>
    courseState.getState().loadingStates.has(courseStoreKey(kind, value)),
  getError: (kind: string, value: unknown) =>
    courseState.getState().errors.get(courseStoreKey(kind, value)),

  getCourseById: (id: number, options: ReadOptions = {}) =>
    shareRequest('id', id, options, () => service.getById(id, options)),
  getCourseBySlug: (slug: string, options: ReadOptions = {}) =>
    shareRequest('slug', slug, options, () => service.getBySlug(slug, options)),

  _setLoading(kind: string, value: unknown, isLoading: boolean) {
    courseState.setState(({ loadingStates }) => {
      const keys = new Set(loadingStates)
      if (isLoading) keys.add(courseStoreKey(kind, value))
      else keys.delete(courseStoreKey(kind, value))
      return { loadingStates: keys }
    })
  },
  _setError(kind: string, value: unknown, error: Error | null) {
    const key = courseStoreKey(kind, value)
    courseState.setState(({ errors }) => ({
      errors: error ? withEntry(errors, key, error) : withoutEntry(errors, key),
    }))
  },
  _executeWithState: trackRequest,

  fetchCourseList: (params: Query = {}, options?: ReadOptions) =>
    trackRequest('list', params, () => service.getList(params, options)),
  fetchCourseBySlug: (slug: string, options?: ReadOptions) =>
    slug ? courseStore.getCourseBySlug(slug, options) : Promise.resolve(null),
  fetchCourseById: (id: number, options?: ReadOptions) =>
    id ? courseStore.getCourseById(id, options) : Promise.resolve(null),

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
  refetchCourseBySlug: (slug: string, options: ReadOptions = {}) =>
    courseStore.fetchCourseBySlug(slug, { force: true, ...options }),
  refetchCourseById: (id: number) => courseStore.fetchCourseById(id, { force: true }),
  prefetchNextPage: (params: Query = {}) =>
    service
      .prefetch(params)
      .catch((error: unknown) => console.warn('Prefetching failed silently', error)),

  invalidateCourse: (id: number) => service.invalidateOne('id', id),
  invalidateCourseBySlug: (slug: string) => service.invalidateOne('slug', slug),
  invalidateCourseList: (params: Query = {}) => service.invalidateList(params),
  invalidateAllCourses: () => service.invalidateAll(),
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

// Otherwise the next user could receive the response to the previous user's request.
onUserChange('courses in memory', courseStore.resetStoreState)
