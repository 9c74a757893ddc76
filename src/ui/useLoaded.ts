import { useCallback, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { loadWithCacheInfo } from '@/api/cachedResponses'
import { statusOf } from '@/api/request'
import { waitForRunningSaves } from '@/api/runningSaves'
import { useOnRetryRequest } from './retry'

type IsLatest = () => boolean

/**
 * Returns a function to call whenever an operation starts, such as a request. That function returns
 * `isLatest`, which returns true until the operation starts again or the component unmounts.
 */
export function useLatestRunCheck(): () => IsLatest {
  const latestRunNumber = useRef(0)
  useEffect(() => {
    const outdateAllRuns = () => {
      latestRunNumber.current += 1
    }
    return outdateAllRuns // when the component unmounts
  }, [])
  return useCallback(function startRun() {
    latestRunNumber.current += 1
    const runNumber = latestRunNumber.current
    const isLatest = () => runNumber === latestRunNumber.current
    return isLatest
  }, [])
}

/**
 * Until this time, failed requests are repeated after a second. Some devices report "online" several seconds before
 * requests succeed, and on iPhones, the first requests after a return to the app fail.
 */
let networkStartEnd = -Infinity
const expectNetworkStart = (milliseconds: number) => {
  networkStartEnd = Math.max(networkStartEnd, performance.now() + milliseconds)
}
window.addEventListener('online', () => expectNetworkStart(10_000))
document.addEventListener('visibilitychange', () => {
  if (!document.hidden) expectNetworkStart(2000)
})

/** Retries as soon as the device is online, if the failure was caused by a missing network. */
export function useRetryOnline(failure: unknown, retry: () => void) {
  useEffect(() => {
    if (!failure || statusOf(failure) !== undefined) return undefined // the server has responded
    const handleOnline = () => retry()
    window.addEventListener('online', handleOnline)
    const isNetworkStillStarting = performance.now() < networkStartEnd
    const timer = isNetworkStillStarting ? setTimeout(() => retry(), 1000) : undefined
    return () => {
      window.removeEventListener('online', handleOnline)
      clearTimeout(timer)
    }
  }, [failure, retry])
}

/**
 * Retries when the device is online again, and when the user clicks a link to the page that is
 * already open.
 */
export function useRetry(failure: unknown, retry: () => void) {
  useRetryOnline(failure, retry)
  useOnRetryRequest(() => {
    if (failure) retry()
  })
}

export interface Loaded<T> {
  data: T | undefined
  /** The query that `data` was loaded for, as JSON. */
  loadedQuery: string | undefined
  /** Whether `data` is the result of an earlier query, because that of the current one hasn't arrived. */
  isFromEarlierQuery: boolean
  loading: boolean
  failure: unknown
  reload: () => void
  /**
   * Loads again without a loading state and without error messages. The old data stays until new
   * data arrives.
   */
  refreshSilently: () => void
  /**
   * Like `refreshSilently`, but does nothing if a load has started within the last 10 seconds and
   * is still running.
   */
  refreshUnlessLoading: () => void
  /**
   * Resolves when the page has rendered the result of the current load, or when the component
   * unmounts. If the load has failed, the promise resolves with the failure. The caller must then
   * show the error, because `onFailure` isn't called.
   */
  waitUntilLoaded: () => Promise<unknown>
  setData: (change: T | ((data: T | undefined) => T | undefined)) => void
}

/**
 * Loads data when the component mounts, when the value of `query` changes, and after `reload()`.
 *
 * - Only the latest response counts. If `setData` changes the data during a request, the data is
 *   loaded again.
 * - The old data stays during a load and after a failure.
 * - If a save was running when the load started, the data is loaded again after the save.
 * - After a failure or a cached response, the data is loaded again as soon as the device is online,
 *   or when the user clicks a link to the page that is already open.
 * - `onFailure` shows the error to the user. It isn't called for automatic reloads.
 */
export function useLoaded<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  onFailure?: (failure: unknown) => void,
  { isLoadedOnce = false } = {},
): Loaded<T> {
  const [state, setState] = useState<{
    data?: T
    loadedQuery?: string
    loading: boolean
    failure?: unknown
    /**
     * Set if the data may be stale. After a failed load, this is the failure. After a cached
     * response, it is a new object, so that `useRetryOnline` notices each cached response.
     */
    staleReason?: unknown
  }>({ loading: true })
  const startRun = useLatestRunCheck()
  const latest = useRef({ query, load, onFailure })
  latest.current = { query, load, onFailure }
  const changeCount = useRef(0)
  const isUserWaiting = useRef(false)
  const waitingCallers = useRef<((failure?: unknown) => void)[]>([])
  const startedAt = useRef(-Infinity)

  const [reloadCount, setReloadCount] = useState(0)
  const reload = useCallback(() => setReloadCount((count) => count + 1), [])
  const waitUntilLoaded = useCallback(
    () => new Promise<unknown>((resolve) => waitingCallers.current.push(resolve)),
    [],
  )
  useEffect(() => {
    // After the component has unmounted, no load can end any more.
    const stopWaiting = () => waitingCallers.current.splice(0).forEach((resolve) => resolve())
    return stopWaiting
  }, [])

  const runLoad = useCallback(
    function runLoad(isSilent: boolean) {
      const isLatest = startRun()
      startedAt.current = performance.now()
      const runningSaves = waitForRunningSaves()
      const changeCountAtStart = changeCount.current
      const loadedQuery = JSON.stringify(latest.current.query)
      const finish = (failure?: unknown) => {
        const callers = waitingCallers.current.splice(0)
        if (failure && isUserWaiting.current && !callers.length) latest.current.onFailure?.(failure)
        isUserWaiting.current = false
        startedAt.current = -Infinity
        for (const resolveCaller of callers) resolveCaller(failure)
      }
      setState((old) =>
        old.loading || (isSilent && old.data !== undefined) ? old : { ...old, loading: true },
      )
      loadWithCacheInfo(() => latest.current.load(latest.current.query))
        .then(({ data, isCached }) => {
          if (!isLatest()) return
          // The data changed during this request, so the response may be stale: load again.
          if (changeCount.current !== changeCountAtStart) return runLoad(isSilent)
          const isFinal = isLoadedOnce && data != null
          const staleReason = isCached && !isFinal ? {} : undefined
          const showData = () =>
            setState((old) => {
              // Keep the old object if the new data is equal, so that effects that depend on it don't
              // run again. A cached response is never newer than the data on the page.
              const canKeepOldData =
                !old.loading &&
                !old.failure &&
                (staleReason || JSON.stringify(data) === JSON.stringify(old.data))
              return {
                data: canKeepOldData ? old.data : data,
                loadedQuery,
                loading: false,
                staleReason,
              }
            })
          // The callers of `waitUntilLoaded` go on with the data on the page, so render it first.
          if (waitingCallers.current.length) flushSync(showData)
          else showData()
          finish()
          // The response may be from before a save that was still running, for example on the page
          // that the user has just left.
          if (!isFinal) void runningSaves?.then(() => isLatest() && runLoad(true))
        })
        .catch((failure: unknown) => {
          if (!isLatest()) return
          const wasUserWaiting = isUserWaiting.current
          setState((old) => ({
            ...old,
            loading: false,
            failure: wasUserWaiting || old.failure ? failure : undefined,
            staleReason: failure,
          }))
          finish(failure)
        })
    },
    [startRun, isLoadedOnce],
  )
  const key = JSON.stringify(query)
  useEffect(() => {
    isUserWaiting.current = true
    runLoad(false)
  }, [key, reloadCount, runLoad])

  const refreshSilently = useCallback(() => runLoad(true), [runLoad])
  const refreshUnlessLoading = useCallback(() => {
    if (performance.now() - startedAt.current > 10_000) refreshSilently()
  }, [refreshSilently])
  useRetryOnline(state.staleReason, refreshUnlessLoading)
  useOnRetryRequest(() => {
    if (state.failure) reload()
    else if (state.staleReason) refreshSilently()
  })

  const setData = useCallback<Loaded<T>['setData']>((change) => {
    changeCount.current += 1
    setState((old) => ({
      ...old,
      data:
        typeof change === 'function' ? (change as (data?: T) => T | undefined)(old.data) : change,
    }))
  }, [])

  const { data, loadedQuery, loading, failure } = state
  return {
    data,
    loadedQuery,
    isFromEarlierQuery: data !== undefined && loadedQuery !== key,
    loading,
    failure,
    reload,
    refreshSilently,
    refreshUnlessLoading,
    waitUntilLoaded,
    setData,
  }
}

/**
 * Like `useLoaded`, but data that has arrived isn't reloaded automatically. Use this hook for
 * lessons and other sessions: the newer data could lack the item that the learner is working on.
 */
export const useLoadedOnce = <Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  onFailure?: (failure: unknown) => void,
) => useLoaded(query, load, onFailure, { isLoadedOnce: true })

/**
 * Like `useLoaded`, but never returns the data of a previous query: `data` is undefined until the
 * current query has loaded. A reload of the same query keeps the data.
 */
export function useLoadedWithReset<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  onFailure?: (failure: unknown) => void,
) {
  const { data, setData, ...state } = useLoaded(
    query,
    async (requestedQuery: Q) => ({ result: await load(requestedQuery) }),
    onFailure,
  )
  return {
    ...state,
    data: state.isFromEarlierQuery ? undefined : data?.result,
    setData: (change: (result: Awaited<T>) => Awaited<T>) =>
      setData((old) => old && { result: change(old.result) }),
  }
}
