import { useLocation, useNavigate } from 'react-router'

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
 * Returns a function that opens a page after a save, unless the user has already opened another
 * page.
 */
export function useNavigateAfterSave() {
  const navigate = useNavigate()
  const { key } = useLocation()
  return (to: string) => {
    const state = window.history.state as { key?: string } | null
    if ((state?.key ?? 'default') === key) navigate(to)
  }
}
