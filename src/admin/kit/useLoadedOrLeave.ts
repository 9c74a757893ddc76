import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { type Loaded, useLoaded } from '@/ui/useLoaded'

/**
 * Loads the record of a detail page. If the first load fails, the client opens `returnAddress` in
 * place of the page, so that the browser's "Back" doesn't return to the failure. If a later reload
 * fails, the page stays open.
 */
export function useLoadedOrLeave<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  returnAddress: string,
  onFailure?: (failure: unknown) => void,
): Loaded<T> {
  const navigate = useNavigate()
  const loaded = useLoaded(query, load, onFailure)
  const isUnavailable = loaded.failure !== undefined && loaded.data === undefined
  useEffect(() => {
    if (isUnavailable) void navigate(returnAddress, { replace: true })
  }, [isUnavailable, returnAddress, navigate])
  return loaded
}
