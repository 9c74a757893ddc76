export const workerAddress = '/service-worker.js'

export type ServiceWorkerMessage = {
  type: 'SKIP_WAITING' | 'CLEAR_CACHE' | 'STORE_MISSING_FILES'
}

const VERSION = 'v2.0.0'

/** The client's own files, and the host page: `index.html`, which is the same for all addresses. */
export const CACHE_NAME = `ovelta-english-static-${VERSION}`
/** API responses, which belong to a single user, and the web font. */
export const RUNTIME_CACHE = `ovelta-english-runtime-${VERSION}`
export const IMAGE_CACHE = `ovelta-english-images-${VERSION}`
export const AUDIO_CACHE = `ovelta-english-audio-${VERSION}`

/**
 * Returns the path of an address. Cached pages are stored under their path, without the query,
 * because the query doesn't change the page and can contain secrets.
 */
export const getPathname = (address: string) => new URL(address).pathname

/**
 * Loads the cached API responses for these paths again. Call this after a change, so that the cache
 * contains no response from before the change.
 */
export async function refreshCachedResponses(paths: string[]) {
  // Browsers only provide `caches` to pages with a secure connection.
  if (!('caches' in globalThis)) return
  const cache = await caches.open(RUNTIME_CACHE)
  const staleRequests = (await cache.keys()).filter(({ url }) =>
    paths.some((path) => getPathname(url).endsWith(path)),
  )
  await Promise.all(staleRequests.map((request) => cache.delete(request)))
  for (const { url, headers } of staleRequests) fetch(url, { headers }).catch(() => {})
}

/**
 * Deletes the cached host pages, except those at `pathsToKeep`, so that the next page load gets the
 * newest version. "/index.html" stays in the cache, and is used for all pages if there is no network.
 */
export async function deleteCachedPages(pathsToKeep: string[] = []) {
  const cache = await caches.open(CACHE_NAME)
  const pages = (await cache.keys())
    .map(({ url }) => getPathname(url))
    .filter((path) => !/\.\w+$/.test(path) && !pathsToKeep.includes(path))
  await Promise.all(pages.map((page) => cache.delete(page)))
}
