/**
 * The service worker adds this header to cached responses, which it returns if there is no network.
 */
export const cachedResponseHeader = 'x-kept-answer'

interface Load {
  hasUsedCachedResponse: boolean
  runningRequests: number
}

const runningLoads = new Set<Load>()
/** The load that is sending its first requests at this moment. */
let startingLoad: Load | undefined

/**
 * Call this when a request starts. When the request has ended, call the returned function and pass
 * whether the response was a cached one.
 */
export function assignRequestToLoad(): (isCached: boolean) => void {
  const load = startingLoad
  if (load) load.runningRequests += 1
  // A load can also send a request after it has received another response. Nothing tells which load
  // such a request belongs to, so it counts for all loads that have no running request.
  const possibleLoads = load
    ? [load]
    : [...runningLoads].filter(({ runningRequests }) => runningRequests === 0)
  return (isCached) => {
    if (load) load.runningRequests -= 1
    if (!isCached) return
    for (const possibleLoad of possibleLoads) possibleLoad.hasUsedCachedResponse = true
  }
}

/** Loads data, and returns whether any of its responses was a cached one. */
export async function loadWithCacheInfo<T>(
  loadData: () => Promise<T>,
): Promise<{ data: T; isCached: boolean }> {
  const load = { hasUsedCachedResponse: false, runningRequests: 0 }
  runningLoads.add(load)
  startingLoad = load
  const request = (async () => loadData())() // rejects if `loadData` throws an error
  startingLoad = undefined
  try {
    const data = await request
    return { data, isCached: load.hasUsedCachedResponse }
  } finally {
    runningLoads.delete(load)
  }
}
