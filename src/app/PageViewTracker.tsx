import { useEffect } from 'react'
import { matchPath, useLocation } from 'react-router'
import { addresses } from '@/addresses'

declare global {
  interface Window {
    gtag?: (...command: unknown[]) => void
  }
}

/** The query of a password reset link contains secrets, so remove it. */
const removeSecrets = (path: string, query: string) =>
  matchPath(addresses.resetPassword, path) ? path : path + query

/** Reports each visited page to the analytics script, if the host page contains one. */
export function PageViewTracker() {
  const location = useLocation()
  useEffect(() => {
    if (!window.gtag) return
    const page_path = removeSecrets(location.pathname, location.search)
    // By default, the analytics script reads the page's full address, which can contain secrets.
    window.gtag('set', { page_location: window.location.origin + page_path })
    window.gtag('event', 'page_view', { page_path })
  }, [location])
  return null
}
