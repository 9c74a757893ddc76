/** What the pages and the service worker have to agree on. */
export const workerAddress = '/service-worker.js'

export type ServiceWorkerMessage = { type: 'SKIP_WAITING' | 'CLEAR_CACHE' | 'STORE_LESSONS' }

const VERSION = 'v2.0.0'

/** The client's own files and its host page. */
export const CACHE_NAME = `ovelta-english-static-${VERSION}`
/** Answers of the API, which belong to one user, and the web font. */
export const RUNTIME_CACHE = `ovelta-english-runtime-${VERSION}`
export const IMAGE_CACHE = `ovelta-english-images-${VERSION}`
export const AUDIO_CACHE = `ovelta-english-audio-${VERSION}`

/** A client page is stored under its path: the host page is the same for every query, and a query can carry secrets. */
export const getPathname = (address: string) => new URL(address).pathname

/**
 * Asks anew for what the device keeps of the API's answers at these paths: after a change, no older one may stand in
 * for the network.
 */
export async function renewAnswers(paths: string[]) {
  // Only a secure address has caches.
  if (!('caches' in globalThis)) return
  const cache = await caches.open(RUNTIME_CACHE)
  const staleRequests = (await cache.keys()).filter(({ url }) =>
    paths.some((path) => getPathname(url).endsWith(path)),
  )
  await Promise.all(staleRequests.map((request) => cache.delete(request)))
  for (const { url, headers } of staleRequests) fetch(url, { headers }).catch(() => {})
}

/**
 * Forgets the stored host pages, so that the next load of any address gets the newest version and not the
 * one before. "/index.html" stays and stands in for them without a network.
 */
export async function forgetPages() {
  const cache = await caches.open(CACHE_NAME)
  const pages = (await cache.keys()).filter(({ url }) => !/\.\w+$/.test(getPathname(url)))
  await Promise.all(pages.map((page) => cache.delete(page)))
}
