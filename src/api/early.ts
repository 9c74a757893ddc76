/**
 * The host page sends the first requests before the client's code is there (`src/app/early.ts`). Whoever asks for
 * the same then gets the one that is on its way.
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

export function takeEarlyRequest(url: string, authorization: string | null) {
  const key = requestKey(url, authorization)
  const request = window.earlyRequests?.get(key)
  window.earlyRequests?.delete(key)
  const hasFailed = request?.readyState === XMLHttpRequest.DONE && !request.status
  return hasFailed ? undefined : request
}

/** What nobody has asked for by now would be out of date. */
export const discardEarlyRequests = () => window.earlyRequests?.clear()
