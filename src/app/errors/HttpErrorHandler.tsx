import axios, { type AxiosError, isAxiosError } from 'axios'
import { type ReactNode, createContext, useCallback, useEffect, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'

/**
 * Sends failed requests of the HTTP client's default instance to the error pages. The API client is an
 * instance of its own: its failures reach the page that asked, and never navigate.
 */
type HandleStatus = (status: number, message: string) => void

let httpErrorHandler: HandleStatus | undefined

export function setHttpErrorHandler(handler?: HandleStatus) {
  httpErrorHandler = handler
}

const pageOf: Record<number, string> = {
  401: addresses.home,
  403: addresses.forbidden,
  404: addresses.notFound,
}

interface ErrorHandling {
  handleError: (error: unknown) => void
  handleHttpError: (status: number, message?: string) => void
}

export const ErrorHandlerContext = createContext<ErrorHandling | null>(null)

function logRefusal(status: number, message: string, url?: string) {
  if (status === 401) return
  if (status === 403) console.warn('Access denied to resource:', url)
  else if (status === 404) console.warn('Resource not found:', url)
  else if ([500, 502, 503, 504].includes(status)) console.error('Server error:', status, message)
  else console.error('Unexpected HTTP error:', status, message)
}

function route(error: AxiosError<{ message?: string } | undefined>) {
  const { config, request, response } = error
  if (response) {
    const { status, data } = response
    const message = data?.message || error.message
    const { url, method } = config ?? {}
    console.error(`HTTP Error ${status}:`, { url, method, message, data })
    httpErrorHandler?.(status, message)
    logRefusal(status, message, url)
  } else if (request) {
    console.error('Network error:', error.message)
    httpErrorHandler?.(500, 'Network error - please check your connection')
  } else {
    console.error('Request setup error:', error.message)
  }
}

export function HttpErrorHandler({ children }: { children: ReactNode }) {
  const navigate = useNavigate()
  const open = useCallback(
    (status: number) => void navigate(pageOf[status] ?? addresses.serverError),
    [navigate],
  )

  useEffect(() => {
    setHttpErrorHandler(open)
    const hook = axios.interceptors.response.use(undefined, (error: unknown) => {
      if (isAxiosError(error)) route(error)
      return Promise.reject(error)
    })
    return () => {
      setHttpErrorHandler()
      axios.interceptors.response.eject(hook)
    }
  }, [open])

  const handling = useMemo<ErrorHandling>(
    () => ({
      handleError(error) {
        console.error('Manual error handling:', error)
        open((error as { response?: { status: number } } | null)?.response?.status ?? 500)
      },
      handleHttpError(status, message = '') {
        console.error(`Manual HTTP Error ${status}: ${message}`)
        open(status)
      },
    }),
    [open],
  )
  return <ErrorHandlerContext value={handling}>{children}</ErrorHandlerContext>
}
