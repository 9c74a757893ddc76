import { type ReactNode, createContext, useCallback, useEffect, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { ApiFailure, clientWithErrorPage } from '@/api/client'
import { serverMessage } from '@/api/request'

type HandleStatus = (status: number, message: string) => void

let httpErrorHandler: HandleStatus | undefined

export function setHttpErrorHandler(handler?: HandleStatus) {
  httpErrorHandler = handler
}

const errorPages: Record<number, string> = {
  401: addresses.home,
  403: addresses.forbidden,
  404: addresses.notFound,
}

/** Functions with which a page can open an error page. */
interface ErrorPageOpeners {
  handleError: (error: unknown) => void
  handleHttpError: (status: number, message?: string) => void
}

export const ErrorHandlerContext = createContext<ErrorPageOpeners | null>(null)

function logRefusal(status: number, message: string, url?: string) {
  if (status === 401) return
  if (status === 403) console.warn('Access denied to resource:', url)
  else if (status === 404) console.warn('Resource not found:', url)
  else if ([500, 502, 503, 504].includes(status)) console.error('Server error:', status, message)
  else console.error('Unexpected HTTP error:', status, message)
}

const passToHttpErrorHandler: typeof clientWithErrorPage.onFailure = (failure, { method, url }) => {
  const { message, response } = failure as ApiFailure
  if (response) {
    const { status, data } = response
    const text = serverMessage(failure) ?? message
    console.error(`HTTP Error ${status}:`, { url, method, message: text, data })
    httpErrorHandler?.(status, text)
    logRefusal(status, text, url)
  } else if (failure instanceof ApiFailure) {
    console.error('Network error:', message)
    httpErrorHandler?.(500, 'Network error - please check your connection')
  } else {
    console.error('Request setup error:', message)
  }
}

/** Opens an error page when a request of `clientWithErrorPage` fails. */
export function HttpErrorHandler({ children }: { children: ReactNode }) {
  const navigate = useNavigate()
  const openErrorPage = useCallback(
    (status: number) => void navigate(errorPages[status] ?? addresses.serverError),
    [navigate],
  )

  useEffect(() => {
    setHttpErrorHandler(openErrorPage)
    clientWithErrorPage.onFailure = passToHttpErrorHandler
    return () => {
      setHttpErrorHandler()
      clientWithErrorPage.onFailure = undefined
    }
  }, [openErrorPage])

  const errorPageOpeners = useMemo<ErrorPageOpeners>(
    () => ({
      handleError(error) {
        console.error('Manual error handling:', error)
        openErrorPage((error as { response?: { status: number } } | null)?.response?.status ?? 500)
      },
      handleHttpError(status, message = '') {
        console.error(`Manual HTTP Error ${status}: ${message}`)
        openErrorPage(status)
      },
    }),
    [openErrorPage],
  )
  return <ErrorHandlerContext value={errorPageOpeners}>{children}</ErrorHandlerContext>
}
