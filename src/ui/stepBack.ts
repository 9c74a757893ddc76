import { useNavigate } from 'react-router'

/** One step back in the history. A page opened by its address has nothing behind it and leads to `otherwise`. */
export function useStepBack(otherwise: string) {
  const navigate = useNavigate()
  const hasEarlierPage = () => Boolean((window.history.state as { idx?: number } | null)?.idx)
  return () => (hasEarlierPage() ? navigate(-1) : navigate(otherwise, { replace: true }))
}
