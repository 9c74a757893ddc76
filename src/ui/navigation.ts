import { useLocation, useNavigate } from 'react-router'

/** One step back in the history. A page opened by its address has nothing behind it and leads to `otherwise`. */
export function useGoBack(otherwise: string) {
  const navigate = useNavigate()
  const hasEarlierPage = () => Boolean((window.history.state as { idx?: number } | null)?.idx)
  return () => (hasEarlierPage() ? navigate(-1) : navigate(otherwise, { replace: true }))
}

/** Leads on at the end of a save, unless the user has gone to another page meanwhile. */
export function useNavigateAfterSave() {
  const navigate = useNavigate()
  const { key } = useLocation()
  return (to: string) => {
    const state = window.history.state as { key?: string } | null
    if ((state?.key ?? 'default') === key) navigate(to)
  }
}
