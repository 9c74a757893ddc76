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
 * Call this when a request starts. Call the returned function when the request has ended, and say
 * whether the response was a cached one.
 */
export function assignRequestToLoad(): (isCached: boolean) => void {
  const load = startingLoad
  if (load) load.runningRequests += 1
  // A load can also wait for a response before it sends the next request, which can't be assigned
  // then. Such a request counts for all loads that are waiting without a running request.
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
