import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { type Loaded, useLoaded } from '@/ui/useLoaded'

/**
 * For pages about a record, which are left when it can't be loaded: `back` then takes their place in the
 * history, or "Back" would lead into the failure again. A failed reload leaves the page as it is.
 */
export function useLoadedOrLeave<Q, T>(
  query: Q,
  load: (query: Q) => Promise<T>,
  back: string,
  onFailure?: (failure: unknown) => void,
): Loaded<T> {
  const navigate = useNavigate()
  const loaded = useLoaded(query, load, onFailure)
  const isLost = loaded.failure !== undefined && loaded.data === undefined
  useEffect(() => {
    if (isLost) void navigate(back, { replace: true })
  }, [isLost, back, navigate])
  return loaded
}
