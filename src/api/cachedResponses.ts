/**
 * The service worker adds this header to cached responses, which it returns if there is no network.
 */
export const cachedResponseHeader = 'x-kept-answer'

interface Load {
  hasUsedCachedResponse: boolean
}

const runningLoads = new Set<Load>()
/** The load that is sending its first requests at this moment. */
let startingLoad: Load | undefined

/**
 * Call this when a request starts. The returned function reports that the response was a cached
 * one. If a load waits for something else before it sends the request, the request can't be
 * assigned to this load. The report then counts for all running loads.
 */
export function createCachedResponseReporter(): () => void {
  const loads = startingLoad ? [startingLoad] : [...runningLoads]
  return () => {
    for (const load of loads) load.hasUsedCachedResponse = true
  }
}

/** Loads data, and returns whether any of its responses was a cached one. */
export async function loadWithCacheInfo<T>(
  loadData: () => Promise<T>,
): Promise<{ data: T; isCached: boolean }> {
  const load = { hasUsedCachedResponse: false }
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
