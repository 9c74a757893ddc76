import { cachedResponseHeader } from '@/api/cachedResponses'
import { AUDIO_CACHE, CACHE_NAME, IMAGE_CACHE, RUNTIME_CACHE, getPathname } from '@/platform/worker'

/** How long a cached API response can be used, in milliseconds. */
const API_CACHE_DURATION = 5 * 60 * 1000

const isWebPage = ({ headers }: Response) => headers.get('Content-Type')?.startsWith('text/html')

/**
 * Caches a copy of a successful response in the background. A web page is probably a proxy's error
 * page, so it isn't cached.
 */
function storeCopy(
  cache: Cache,
  request: Request,
  response: Response,
  prepareCopy = (copy: Response) => copy,
) {
  if (response.ok && !isWebPage(response))
    cache.put(request, prepareCopy(response.clone())).catch(() => {})
  return response
}

const createNotFound = () => new Response(null, { status: 404 })

async function fetchUnlessCached(cacheName: string, request: Request): Promise<Response> {
  const cache = await caches.open(cacheName)
  const cached = await cache.match(request)
  if (cached) return cached
  try {
    return storeCopy(cache, request, await fetch(request))
  } catch {
    const logo = cacheName === IMAGE_CACHE && (await cache.match('/images/logo.png'))
    return logo || createNotFound()
  }
}

export const handleImageRequest = (request: Request) => fetchUnlessCached(IMAGE_CACHE, request)
export const handleAudioRequest = (request: Request) => fetchUnlessCached(AUDIO_CACHE, request)
export const handleExternalRequest = (request: Request) => fetchUnlessCached(RUNTIME_CACHE, request)

function withHeader(response: Response, name: string, value: string) {
  const headers = new Headers(response.headers)
  headers.append(name, value)
  return new Response(response.body, { status: response.status, headers })
}

/**
 * The API sends a different response to each user. With this header, the cache returns a response
 * only to a request with the same token.
 */
const limitToSameUser = (response: Response) => withHeader(response, 'Vary', 'Authorization')

/** Only API responses expire. Other files can be used from the cache at any age. */
function isFresh({ headers }: Response, { url }: Request) {
  const age = Date.now() - Date.parse(headers.get('Date') ?? '')
  return !new URL(url).pathname.startsWith('/api/') || age < API_CACHE_DURATION
}

let lastCleanup = 0

/**
 * Deletes expired API responses. They include recordings, which would fill the device's storage.
 */
async function deleteExpiredCopies(cache: Cache) {
  if (Date.now() - lastCleanup < API_CACHE_DURATION) return
  lastCleanup = Date.now()
  // Both lists have the same order.
  const [requests, copies] = await Promise.all([cache.keys(), cache.matchAll()])
  const expiredRequests = requests.filter((request, i) => !isFresh(copies[i]!, request))
  await Promise.all(expiredRequests.map((request) => cache.delete(request)))
}

export async function handleApiRequest(request: Request): Promise<Response> {
  // Open the cache before sending the request. When another user signs in, the page deletes this
  // cache. A late response for the previous user is then written to the deleted cache and
  // disappears.
  const cache = await caches.open(RUNTIME_CACHE)
  try {
    const response = await fetch(request)
    deleteExpiredCopies(cache).catch(() => {})
    const mustNotBeStored = response.headers.get('Cache-Control')?.includes('no-store')
    return mustNotBeStored ? response : storeCopy(cache, request, response, limitToSameUser)
  } catch {
    const cached = await cache.match(request)
    if (cached && isFresh(cached, request)) return withHeader(cached, cachedResponseHeader, 'true')
    const offlineBody = JSON.stringify({ error: 'Không có kết nối mạng', offline: true })
    return new Response(offlineBody, {
      status: 503,
      headers: { 'Content-Type': 'application/json' },
    })
  }
}

/**
 * How long to wait for a page from the server, in milliseconds. Some networks are connected but
 * transmit nothing.
 */
const pageTimeout = 5000

const rejectAfterPageTimeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The server does not respond.')), pageTimeout)
  })

/**
 * Caches a copy of a host page in the background, but not before its scripts and styles are cached: a
 * new version's page would stay blank without a network. A page without scripts is probably a proxy's
 * error page, so it isn't cached.
 */
async function storePage(cache: Cache, path: string, response: Response) {
  if (!response.ok || !isWebPage(response)) return
  const copy = response.clone()
  const html = await copy.clone().text()
  const files = [...html.matchAll(/(?:src|href)="(\/assets\/[^"]+)"/g)].map(([, file]) => file!)
  const cachedFiles = await Promise.all(files.map((file) => cache.match(file)))
  // On a first visit, the page is still loading its scripts, and there is no older page to keep.
  const isFirstVisit = !(await cache.match('/index.html'))
  if (files.length && (isFirstVisit || cachedFiles.every(Boolean))) await cache.put(path, copy)
}

/** Opens a page. Every page of the client has the same content, the host page. */
async function handlePageRequest(cache: Cache, request: Request): Promise<Response> {
  const path = getPathname(request.url)
  const cached = await cache.match(path)
  const networkResponse = fetch(request).then((response) => {
    storePage(cache, path, response).catch(() => {})
    return response
  })
  if (cached) {
    networkResponse.catch(() => {}) // only refreshes the cache
    return cached
  }
  const hostPage = (await cache.match('/index.html')) ?? (await cache.match('/offline.html'))
  if (!hostPage) return networkResponse.catch(() => new Response('Offline', { status: 503 }))
  const response = await Promise.race([networkResponse, rejectAfterPageTimeout()]).catch(() => null)
  return response && response.status < 500 ? response : hostPage
}

/** Handles requests for pages, and for all other files of the client. */
export async function handleNavigationRequest(request: Request): Promise<Response> {
  const cache = await caches.open(CACHE_NAME)
  if (request.mode === 'navigate') return handlePageRequest(cache, request)
  const cached = await cache.match(request)
  // Built and uploaded files never change under the same name. Loading them again would cost data,
  // and the browser would have to compile the scripts again.
  const neverChanges = /^\/(assets|storage)\//.test(getPathname(request.url))
  if (cached && neverChanges) return cached
  const networkResponse = fetch(request).then((response) => storeCopy(cache, request, response))
  if (cached) {
    networkResponse.catch(() => {}) // only refreshes the cache
    return cached
  }
  return networkResponse.catch(() => new Response('Offline', { status: 503 }))
}

const wholeFileRange = 'bytes=0-'
/** Safari first requests two bytes, to find out whether the server can send parts. */
const safariProbeRange = 'bytes=0-1'

function createPartialResponse(
  { headers: fullHeaders }: Response,
  part: { body: BodyInit | null; start: number; size: number; fileSize: number },
) {
  const headers = new Headers(fullHeaders)
  const lastByte = part.start + part.size - 1
  headers.set('Content-Range', `bytes ${part.start}-${lastByte}/${part.fileSize}`)
  headers.set('Content-Length', String(part.size))
  return new Response(part.body, { status: 206, headers })
}

/**
 * Returns a part of a complete file. If the range covers the whole file, the data is passed on while
 * it is still arriving. A file that can't be divided is returned as it is.
 */
async function respondWithRange(fullResponse: Response, range: string): Promise<Response> {
  const { ok, headers } = fullResponse
  const [, firstByte, lastByte] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  const canBeDivided = ok && firstByte !== undefined && !headers.has('Content-Encoding')
  if (!canBeDivided) return fullResponse

  if (range === wholeFileRange) {
    const fileSize = Number(headers.get('Content-Length'))
    if (!fileSize) return fullResponse
    const { body } = fullResponse
    return createPartialResponse(fullResponse, { body, start: 0, size: fileSize, fileSize })
  }
  const file = await fullResponse.blob()
  const start = Number(firstByte)
  const part = file.slice(start, lastByte ? Number(lastByte) + 1 : file.size)
  return createPartialResponse(fullResponse, {
    body: part,
    start,
    size: part.size,
    fileSize: file.size,
  })
}

/**
 * Players request a file in parts, but only complete files can be cached. So the complete file is
 * loaded once, and its parts are then taken from the cache.
 */
export async function handleRangeRequest(
  request: Request,
  range: string,
  loadAndCache: (request: Request) => Promise<Response>,
): Promise<Response> {
  const cached = await caches.match(request.url)
  if (cached && isFresh(cached, request)) return respondWithRange(cached, range)
  const fullRequest = new Request(request.url)
  if (range === wholeFileRange) return respondWithRange(await loadAndCache(fullRequest), range)
  if (range === safariProbeRange) loadAndCache(fullRequest).catch(() => {}) // for the next requests
  return fetch(request)
}
