import { useCallback, useEffect, useRef, useState } from 'react'

/**
 * For work of which only the newest run counts: call it when a run starts, and ask the function it
 * returns before using the outcome. No run counts once the screen has closed.
 */
export function useNewest(): () => () => boolean {
  const newest = useRef(0)
  useEffect(
    () => () => {
      newest.current += 1
    },
    [],
  )
  return useCallback(() => {
    const run = (newest.current += 1)
    return () => run === newest.current
  }, [])
}

export interface Loaded<T> {
  data: T | undefined
  loading: boolean
  failure: unknown
  reload: () => Promise<void>
  setData: (change: T | ((data: T | undefined) => T | undefined)) => void
}

/**
 * Loads at once and whenever the value of `query` changes. Only the newest answer counts; the data
 * shown stays until the next one arrives, and after a failure.
 */
export function useLoaded<Q, T>(query: Q, load: (query: Q) => Promise<T>): Loaded<T> {
  const [state, setState] = useState<{ data?: T; loading: boolean; failure: unknown }>({
    loading: true,
    failure: undefined,
  })
  const begin = useNewest()
  const latest = useRef({ query, load })
  latest.current = { query, load }

  const reload = useCallback(async () => {
    const counts = begin()
    setState((old) => (old.loading ? old : { ...old, loading: true }))
    try {
      const data = await latest.current.load(latest.current.query)
      if (counts()) setState({ data, loading: false, failure: undefined })
    } catch (failure) {
      if (counts()) setState((old) => ({ ...old, loading: false, failure }))
    }
  }, [begin])

  const key = JSON.stringify(query)
  useEffect(() => void reload(), [key, reload])

  const setData = useCallback<Loaded<T>['setData']>((change) => {
    setState((old) => ({
      ...old,
      data:
        typeof change === 'function' ? (change as (data?: T) => T | undefined)(old.data) : change,
    }))
  }, [])

  return { data: state.data, loading: state.loading, failure: state.failure, reload, setData }
}
