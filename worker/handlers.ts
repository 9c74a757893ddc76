import { cachedResponseHeader } from '@/api/cachedResponses'
import { AUDIO_CACHE, CACHE_NAME, IMAGE_CACHE, RUNTIME_CACHE, getPathname } from '@/platform/worker'

/** The greatest age at which a stored API answer may stand in for the network. */
const API_CACHE_DURATION = 5 * 60 * 1000

const isWebPage = ({ headers }: Response) => headers.get('Content-Type')?.startsWith('text/html')

/**
 * Stores a copy in the background. The page never waits for it and loses nothing when it fails. Host pages have a path
 * for a key: one that came for anything else is a proxy's, say, and would stay in its place.
 */
function storeCopy(
  cache: Cache,
  key: RequestInfo,
  response: Response,
  prepareCopy = (copy: Response) => copy,
) {
  if (response.ok && (typeof key === 'string' || !isWebPage(response)))
    cache.put(key, prepareCopy(response.clone())).catch(() => {})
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

/** The API answers each user differently at one address: a copy is found again with the same token alone. */
const varyByUser = (response: Response) => withHeader(response, 'Vary', 'Authorization')

/** Whether a copy may stand in for the network. Only the API's grow old. */
function isFresh({ headers }: Response, { url }: Request) {
  const age = Date.now() - Date.parse(headers.get('Date') ?? '')
  return !new URL(url).pathname.startsWith('/api/') || age < API_CACHE_DURATION
}

let lastCleanup = 0

/** Copies that can stand in for the network no more only fill the device: each recording heard is among them. */
async function deleteExpiredCopies(cache: Cache) {
  if (Date.now() - lastCleanup < API_CACHE_DURATION) return
  lastCleanup = Date.now()
  // Both come in the order of their storing.
  const [requests, copies] = await Promise.all([cache.keys(), cache.matchAll()])
  const expiredRequests = requests.filter((request, i) => !isFresh(copies[i]!, request))
  await Promise.all(expiredRequests.map((request) => cache.delete(request)))
}

export async function handleApiRequest(request: Request): Promise<Response> {
  // Opened before the request: the page deletes this cache when the user changes, and what is put into
  // a deleted cache is gone. So a late answer to the last user leaves nothing behind.
  const cache = await caches.open(RUNTIME_CACHE)
  try {
    const response = await fetch(request)
    deleteExpiredCopies(cache).catch(() => {})
    const mustNotBeStored = response.headers.get('Cache-Control')?.includes('no-store')
    return mustNotBeStored ? response : storeCopy(cache, request, response, varyByUser)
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

export async function handleNavigationRequest(request: Request): Promise<Response> {
  const cache = await caches.open(CACHE_NAME)
  const isPage = request.mode === 'navigate'
  const key = isPage ? getPathname(request.url) : request
  const cached = await cache.match(key)
  // Built and uploaded files never change under their names. Loading them again would cost the learner a second time,
  // and the browser its compiled copy.
  if (cached && /^\/(assets|storage)\//.test(new URL(request.url).pathname)) return cached
  const networkResponse = fetch(request).then((response) => storeCopy(cache, key, response))
  if (cached) {
    networkResponse.catch(() => {})
    return cached
  }
  try {
    return await networkResponse
  } catch {
    // Only a page: a script or a picture that is missing must not look as if it had come.
    const hostPage =
      isPage && ((await cache.match('/index.html')) ?? (await cache.match('/offline.html')))
    return hostPage || new Response('Offline', { status: 503 })
  }
}

const wholeFileRange = 'bytes=0-'

/** A part of a whole file. All of it goes on as it arrives. */
async function respondWithRange(fullResponse: Response, range: string): Promise<Response> {
  const headers = new Headers(fullResponse.headers)
  const createPartialResponse = (
    body: BodyInit | null,
    start: number,
    end: number,
    size: number,
  ) => {
    headers.set('Content-Range', `bytes ${start}-${end - 1}/${size}`)
    headers.set('Content-Length', String(end - start))
    return new Response(body, { status: 206, headers })
  }
  const [, start, last] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  const fileSize = Number(headers.get('Content-Length'))
  if (!fullResponse.ok || !start || headers.has('Content-Encoding')) return fullResponse
  if (range === wholeFileRange)
    return fileSize ? createPartialResponse(fullResponse.body, 0, fileSize, fileSize) : fullResponse
  const file = await fullResponse.blob()
  const part = file.slice(Number(start), last ? Number(last) + 1 : file.size)
  return createPartialResponse(part, Number(start), Number(start) + part.size, file.size)
}

/**
 * Players ask for a file in parts, and only whole files can be stored. So it is fetched whole once, and its parts
 * come from the store.
 */
export async function handlePartRequest(
  request: Request,
  range: string,
  handleFullRequest: (request: Request) => Promise<Response>,
): Promise<Response> {
  const cached = await caches.match(request.url)
  if (cached && isFresh(cached, request)) return respondWithRange(cached, range)
  const fullRequest = new Request(request.url)
  if (range === wholeFileRange) return respondWithRange(await handleFullRequest(fullRequest), range)
  // So Safari begins. It must not wait for all of a long recording.
  if (range === 'bytes=0-1') handleFullRequest(fullRequest).catch(() => {})
  return fetch(request)
}
