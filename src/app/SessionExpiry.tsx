import { lazyDialog } from '@/session/page'
import { useSession } from '@/session/user'

const SignInAgainDialog = lazyDialog(() => import('@/session/SignInAgainDialog'))

/**
 * Loads the dialog's code. The app calls this soon after the start: a session often expires overnight,
 * and then the server may have only the code of a newer version.
 */
export const loadSignInAgainDialog = SignInAgainDialog.load

/** Asks the user to sign in again after the session has expired. The page below stays as it is. */
export function SessionExpiry() {
  const isAsking = useSession(({ user, hasExpired }) => user !== null && hasExpired)
  return isAsking && <SignInAgainDialog />
}
