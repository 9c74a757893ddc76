import { ApiFailure, transport } from '@/api/transport'

/** Makes `request.formData()` return the whole body: the test's DOM would lose its empty fields. */
function keepEmptyFields(request: Request, body: unknown) {
  if (body instanceof FormData) request.formData = () => Promise.resolve(body)
}

/** Handles all requests of the client without a network. A rejected promise means a lost response. */
export function respondWith(createResponse: (request: Request) => Response | Promise<Response>) {
  transport.send = async ({ url, responseType, timeout, ...init }) => {
    const request = new Request(url, init)
    keepEmptyFields(request, init.body)
    const response = await new Promise<Response>((resolve, reject) => {
      const rejectWith = (message: string) => () => reject(new ApiFailure(message))
      if (timeout) setTimeout(rejectWith('timeout'), timeout)
      init.signal?.addEventListener('abort', rejectWith('canceled'))
      Promise.resolve(createResponse(request)).then(resolve, rejectWith('Network Error'))
    })
    const content = responseType === 'blob' ? response.blob() : response.text()
    const headers = [...response.headers].map((header) => header.join(': ')).join('\r\n')
    return { status: response.status, headers, body: await content }
  }
}
