import { GoogleAuthProvider, getAuth, signInWithPopup, signOut } from 'firebase/auth'
import { cloudApp } from './cloudApp'
import type { Identity } from './identity'

/**
 * `getAuth` starts to load what the sign-in popup needs. This must happen before the click, because
 * Safari blocks popups that open later.
 */
const auth = getAuth(cloudApp)

export const cloudIdentity: Identity = {
  async signIn() {
    // Sign out the previous account while the popup opens. Waiting for this first would delay the
    // popup, and Safari would block it.
    const [{ user }] = await Promise.all([
      signInWithPopup(auth, new GoogleAuthProvider()),
      signOut(auth),
    ])
    return user.getIdToken()
  },
  signOut: () => signOut(auth),
}
