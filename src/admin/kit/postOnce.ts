import { post } from '@/api/request'
import { createSameUserCheck, onUserChange } from '@/session/userChange'

/** The running requests, by path and body. */
const runningRequests = new Map<string, Promise<unknown>>()
onUserChange('running imports', () => runningRequests.clear())

/** A request that hangs may be sent again after this time. */
const timeLimit = 10 * 60_000

const describeBody = (body: unknown) =>
  JSON.stringify(body instanceof FormData ? [...body] : body, (_, value: unknown) =>
    value instanceof File ? [value.name, value.size, value.lastModified] : value,
  )

/**
 * Like `post`, for requests that create many records, such as imports. They can take minutes, so administrators can
 * leave the form, open it again and press its button again. Such a second call gets the response of the equal request
 * that is running.
 *
 * If the user signs out during the request, the promise stays pending, so that the next user doesn't see the response.
 *
 * Use `post` to generate speech or a picture for a single record: the record may have changed since the first request.
 */
export async function postOnce<Body>(...request: Parameters<typeof post>) {
  const [path, , body] = request
  const key = `${String(path)} ${describeBody(body)}`
  const runningRequest = runningRequests.get(key)
  if (runningRequest) return runningRequest as Promise<Body>
  const isSameUser = createSameUserCheck()
  const forgetRequest = () => {
    if (runningRequests.get(key) === response) runningRequests.delete(key)
  }
  const timer = setTimeout(forgetRequest, timeLimit)
  const response = post<Body>(...request).finally(() => {
    clearTimeout(timer)
    forgetRequest()
    return isSameUser() ? undefined : new Promise(() => {})
  })
  runningRequests.set(key, response)
  return response
}
