import { useLayoutEffect, useRef } from 'react'
import { type NavigateOptions, useLocation, useNavigate } from 'react-router'

/**
 * Returns a function that goes back to the previous page. If the app was opened at the current
 * page, the function opens `fallbackAddress`.
 */
export function useGoBack(fallbackAddress: string) {
  const navigate = useNavigate()
  const hasEarlierPage = () => Boolean((window.history.state as { idx?: number } | null)?.idx)
  return () => (hasEarlierPage() ? navigate(-1) : navigate(fallbackAddress, { replace: true }))
}

/**
 * Returns a function that says whether the user is still on the page that called this hook. Call
 * that function after a request, before the response changes what the user sees.
 */
export function useIsPageOpen(): () => boolean {
  const { pathname, search } = useLocation()
  const address = pathname + search
  const openAddress = useRef<string>(undefined)
  useLayoutEffect(() => {
    openAddress.current = address
    return () => void (openAddress.current = undefined)
  }, [address])
  return () => openAddress.current === address
}

/** Options for `navigate` and `Link`: the page opens at the scroll position where the user left it, as after "Back". */
export const returning = { state: { isReturn: true } }

/** Whether a dialog is open. Navigating would close the dialog and lose what was typed there. */
export const isDialogOpen = () => document.querySelector('[role$=dialog]') !== null

/**
 * Like `useNavigate`, for the end of a request: the returned function does nothing if the user has
 * already opened another page.
 */
export function useNavigateIfOpen() {
  const navigate = useNavigate()
  const isPageOpen = useIsPageOpen()
  return (to: string, options?: NavigateOptions) => {
    if (isPageOpen()) void navigate(to, options)
  }
}
