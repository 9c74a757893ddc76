import { useCallback, useEffect, useRef, useState } from 'react'
import { watchCachedResponses } from '@/api/cachedResponses'
import { statusOf } from '@/api/request'
import { useOnPageReopened } from './pageReopened'

/**
 * For work of which only the newest run counts: call it when a run starts, and ask the function it
 * returns before using the outcome. No run counts once the screen has closed.
 */
export function useLatestRun(): () => () => boolean {
  const latestRun = useRef(0)
  useEffect(
    () => () => {
      latestRun.current += 1
    },
    [],
  )
  return useCallback(() => {
    const run = (latestRun.current += 1)
    return () => run === latestRun.current
  }, [])
}

let onlineSince = -Infinity
window.addEventListener('online', () => {
  onlineSince = performance.now()
})

/** Tries again what failed for want of a network, as soon as there is one. */
export function useRetryOnline(failure: unknown, retry: () => void) {
  useEffect(() => {
    if (!failure || statusOf(failure) !== undefined) return undefined
    const tryAgain = () => retry()
    window.addEventListener('online', tryAgain)
    // Devices report a network some seconds before it carries anything.
    const hasJustComeOnline = performance.now() - onlineSince < 10_000
    const timer = hasJustComeOnline ? setTimeout(tryAgain, 1000) : undefined
    return () => {
      window.removeEventListener('online', tryAgain)
      clearTimeout(timer)
    }
  }, [failure, retry])
}

/** The same for what a page shows, and whatever has failed there also when a link leads to it once more. */
export function useRetry(failure: unknown, retry: () => void) {
  useRetryOnline(failure, retry)
  useOnPageReopened(() => {
    if (failure) retry()
  })
}

export interface Loaded<T> {
  data: T | undefined
  loading: boolean
  failure: unknown
  reload: () => void
  /** Loads again without a word, as nobody waits for it: what is on show stays until there is something newer. */
  refreshSilently: () => void
  /** The same for whoever comes back to the page: a load that has just begun will do. */
  refresh: () => void
  /** Waits until what now loads is there, and gives its failure if there was one, for the caller to tell of it. */
  waitUntilLoaded: () => Promise<unknown>
  setData: (change: T | ((data: T | undefined) => T | undefined)) => void
}

/**
 * Loads at once, whenever the value of `query` changes, and after `reload()`; both in one handler make
 * one load. Only the newest answer counts, and none that a change by `setData` has overtaken; the data shown
 * stays until the next one arrives, and after a failure. What has failed loads again as soon as there is a
 * network, and when its page is opened once more. What was kept from an earlier visit is renewed with the
 * network, too. `onFailure` tells of a failure that somebody waits for: loading again by itself says nothing.
 */
export function useLoaded<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  onFailure?: (failure: unknown) => void,
): Loaded<T> {
  const [state, setState] = useState<{
    data?: T
    loading: boolean
    failure?: unknown
    /** Another one for each load that lacked a network. */
    staleReason?: unknown
  }>({ loading: true })
  const startRun = useLatestRun()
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

  const runLoad = useCallback(
    function runLoad(isSilent: boolean) {
      const isLatest = startRun()
      startedAt.current = performance.now()
      const hasUsedCachedResponse = watchCachedResponses()
      const changeCountAtStart = changeCount.current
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
      latest.current
        .load(latest.current.query)
        .then((data) => {
          if (!isLatest()) return
          // It may have been read before what was changed meanwhile.
          if (changeCount.current !== changeCountAtStart) return runLoad(isSilent)
          const staleReason = hasUsedCachedResponse() ? {} : undefined
          setState((old) => {
            // A renewal with the same data must not begin anew what is done with it, and what was kept is no news.
            const canKeepOldData =
              !old.loading &&
              !old.failure &&
              (staleReason || JSON.stringify(data) === JSON.stringify(old.data))
            return { data: canKeepOldData ? old.data : data, loading: false, staleReason }
          })
          finish()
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
    [startRun],
  )
  const key = JSON.stringify(query)
  useEffect(() => {
    isUserWaiting.current = true
    runLoad(false)
  }, [key, reloadCount, runLoad])

  const refreshSilently = useCallback(() => runLoad(true), [runLoad])
  const refresh = useCallback(() => {
    if (performance.now() - startedAt.current > 10_000) refreshSilently()
  }, [refreshSilently])
  useRetryOnline(state.staleReason, refresh)
  useOnPageReopened(() => {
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

  const { data, loading, failure } = state
  return { data, loading, failure, reload, refreshSilently, refresh, waitUntilLoaded, setData }
}

/**
 * For choices that must never show another one's data: there is none until that of this very query has
 * loaded, and after a failure. A reload keeps it.
 */
export function useLoadedFor<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  onFailure?: (failure: unknown) => void,
) {
  const { data, setData, ...state } = useLoaded(
    query,
    async (requestedQuery: Q) => ({
      key: JSON.stringify(requestedQuery),
      result: await load(requestedQuery),
    }),
    onFailure,
  )
  const isCurrent = data && data.key === JSON.stringify(query)
  return {
    ...state,
    data: isCurrent ? data.result : undefined,
    setData: (change: (result: Awaited<T>) => Awaited<T>) =>
      setData((old) => old && { ...old, result: change(old.result) }),
  }
}
