import { Suspense, useEffect } from 'react'
import { Outlet, useLocation } from 'react-router'
import { requestRetry } from '@/ui/retry'
import { Loading } from '@/ui/states'
import { ErrorBoundary } from './ErrorBoundary'

/**
 * Renders the matched page, or a loading sign while its code loads. If the page fails to render,
 * the navigation bars stay.
 */
export function PageOutlet() {
  // The key changes with each navigation, even if the user opens the current page again.
  const { key } = useLocation()
  useEffect(requestRetry, [key])
  return (
    <ErrorBoundary visit={key}>
      <Suspense fallback={<Loading />}>
        <Outlet />
      </Suspense>
    </ErrorBoundary>
  )
}
