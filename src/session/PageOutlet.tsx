import { Suspense, useEffect } from 'react'
import { Outlet, useLocation } from 'react-router'
import { announcePageReopened } from '@/ui/pageReopened'
import { Loading } from '@/ui/states'
import { ErrorBoundary } from './ErrorBoundary'

/** The matched page, or the sign that its code is on its way. The bars around it outlive its failures. */
export function PageOutlet() {
  // New with each link, also one to the page on show.
  const { key } = useLocation()
  useEffect(announcePageReopened, [key])
  return (
    <ErrorBoundary visit={key}>
      <Suspense fallback={<Loading />}>
        <Outlet />
      </Suspense>
    </ErrorBoundary>
  )
}
