import { useEffect } from 'react'
import { matchPath, useLocation } from 'react-router'
import { addresses } from '@/addresses'

declare global {
  interface Window {
    gtag?: (...command: unknown[]) => void
  }
}

/** The reset link carries its secrets in the query, so that page is reported without it. */
const reportable = (path: string, query: string) =>
  matchPath(addresses.resetPassword, path) ? path : path + query

/** Reports every location to the analytics tag, when the host page has one. */
export function PageViewTracker() {
  const location = useLocation()
  useEffect(() => {
    if (!window.gtag) return
    const page_path = reportable(location.pathname, location.search)
    // The tag would otherwise read the page's address by itself.
    window.gtag('set', { page_location: window.location.origin + page_path })
    window.gtag('event', 'page_view', { page_path })
  }, [location])
  return null
}
