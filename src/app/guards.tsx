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

function RememberAndSignIn() {
  const { saveRedirectUrl } = useRedirectAfterLogin()
  const navigate = useNavigate()
  useEffect(() => {
    saveRedirectUrl()
    void navigate(addresses.login)
  }, [navigate, saveRedirectUrl])
  return null
}

/** For signed-in users; anybody else signs in first and comes back. */
export function PrivateRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  return user ? children : <RememberAndSignIn />
}

function Land() {
  const navigate = useNavigate()
  useEffect(() => void navigate(takeLandingAddress(), { replace: true }), [navigate])
  return null
}

/** For visitors who are not signed in. Whoever signs in here is sent on by this guard alone. */
export function GuestRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  return user ? <Land /> : children
}

/** For everybody. The page begins anew when a user leaves, since it may show what was theirs alone. */
export function OpenRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  // A start draws the page before it has heard who is signed in.
  const visitor = loading ? readStoredUser() : user
  return <Fragment key={visitor?.id}>{children}</Fragment>
}

export function AdminRoute({ children }: GuardProps) {
  const { user, loading } = useAuth()
  if (loading) return <Loading />
  if (!user) return <Navigate to={addresses.home} />
  return user.role === 'admin' ? children : <Navigate to={addresses.forbidden} />
}
