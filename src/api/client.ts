import axios, { isAxiosError, isCancel } from 'axios'
import { settings } from '@/settings'
import { stored } from './stored'

export const accessTokenKey = 'access_token'

/**
 * Why a request failed. It holds the answer and nothing of the request, because failures get logged
 * and requests carry tokens and passwords. Without `response` no answer came.
 */
export class ApiFailure extends Error {
  override name = 'ApiFailure'

  constructor(
    message: string,
    readonly response?: { status: number; data: unknown },
  ) {
    super(message)
  }
}

const isOfflineAnswer = (data: unknown) =>
  typeof data === 'object' && data !== null && 'offline' in data && data.offline === true

function toFailure(error: unknown): unknown {
  if (isCancel(error)) return new ApiFailure('canceled')
  if (!isAxiosError(error)) return error
  const { response } = error
  // The service worker answers 503 in the network's place.
  if (!response || (response.status === 503 && isOfflineAnswer(response.data))) {
    return new ApiFailure(
      error.code === 'ERR_NETWORK' || response ? 'Network Error' : error.message,
    )
  }
  return new ApiFailure(error.message, { status: response.status, data: response.data })
}

const isAbsolute = /^([a-z][a-z\d+.-]*:)?\/\//i

function clientOf(base: string, headers?: Record<string, string>) {
  const client = axios.create({ baseURL: base, headers })
  client.interceptors.request.use((config) => {
    const url = config.url ?? ''
    const token = stored.get(accessTokenKey)
    if (token && (!isAbsolute.test(url) || url.startsWith(`${base}/`))) {
      config.headers.set('Authorization', `Bearer ${token}`)
    }
    return config
  })
  client.interceptors.response.use(undefined, (error: unknown) => Promise.reject(toFailure(error)))
  return client
}

/**
 * The one client of the REST API. It is an instance of its own, so that the error routing of the
 * default instance never takes a learner away from the page whose request failed.
 */
export const apiClient = clientOf(settings.apiBase)

/** The service that transcribes and scores what learners say. */
export const transcriptionClient = clientOf(settings.scoringBase, { Accept: 'application/json' })
