/**
 * The host page sends the first requests before the client's code has loaded (`src/app/early.ts`).
 * When the client sends the same request, it takes over the one that is already running.
 */
declare global {
  interface Window {
    earlyRequests?: Map<string, XMLHttpRequest>
  }
}

const requestKey = (url: string, authorization: string | null) => `${authorization} ${url}`

export function sendEarlyRequest(url: string, authorization: string | null = null) {
  const request = new XMLHttpRequest()
  request.open('GET', url)
  request.setRequestHeader('Accept', 'application/json')
  if (authorization) request.setRequestHeader('Authorization', authorization)
  request.send()
  window.earlyRequests ??= new Map()
  window.earlyRequests.set(requestKey(url, authorization), request)
}

export function takeEarlyRequestUnlessFailed(url: string, authorization: string | null) {
  const key = requestKey(url, authorization)
  const request = window.earlyRequests?.get(key)
  window.earlyRequests?.delete(key)
  const hasFailed = request?.readyState === XMLHttpRequest.DONE && !request.status
  return hasFailed ? undefined : request
}

/** Discards unused requests, because their responses would be outdated later. */
export const discardEarlyRequests = () => window.earlyRequests?.clear()
