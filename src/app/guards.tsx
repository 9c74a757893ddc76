import { Fragment, type ReactNode, useEffect } from 'react'
import { Navigate, useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useAuth } from '@/session/AuthProvider'
import { takeLandingAddress } from '@/session/landing'
import { useRedirectAfterLogin } from '@/session/redirect'
import { readStoredUser } from '@/session/user'
import { Loading } from '@/ui/states'

interface GuardProps {
  children: ReactNode
}

function SaveAddressAndSignIn() {
  const { saveRedirectUrl } = useRedirectAfterLogin()
  const navigate = useNavigate()
  useEffect(() => {
    saveRedirectUrl()
    void navigate(addresses.login)
  }, [navigate, saveRedirectUrl])
  return null
}

/** Shows a page to signed-in users. Other visitors have to sign in first and then return to the page. */
export function PrivateRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  return user ? children : <SaveAddressAndSignIn />
}

function RedirectAfterSignIn() {
  const navigate = useNavigate()
  useEffect(() => void navigate(takeLandingAddress(), { replace: true }), [navigate])
  return null
}

/**
 * Shows a page to visitors who are not signed in. After a sign-in, this guard opens the next page, so
 * the sign-in pages must not navigate themselves.
 */
export function GuestRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  return user ? <RedirectAfterSignIn /> : children
}

/**
 * Shows a page to everybody. When the user changes, the page mounts again, because it may contain
 * private data of the previous user.
 */
export function OpenRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  // The first render happens before the server has confirmed the user.
  const visitor = loading ? readStoredUser() : user
  return <Fragment key={visitor?.id}>{children}</Fragment>
}

export function AdminRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  if (!user) return <Navigate to={addresses.home} />
  return user.role === 'admin' ? children : <Navigate to={addresses.forbidden} />
}
