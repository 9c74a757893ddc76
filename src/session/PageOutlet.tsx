import { Suspense } from 'react'
import { Outlet, useLocation } from 'react-router'
import { Loading } from '@/ui/states'
import { ErrorBoundary } from './ErrorBoundary'

/** The matched page, or the sign that its code is on its way. The bars around it outlive its failures. */
export const PageOutlet = () => (
  <ErrorBoundary visit={useLocation().key}>
    <Suspense fallback={<Loading />}>
      <Outlet />
    </Suspense>
  </ErrorBoundary>
)
