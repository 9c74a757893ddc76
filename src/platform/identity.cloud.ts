import { GoogleAuthProvider, getAuth, signInWithPopup, signOut } from 'firebase/auth'
import { cloudApp } from './cloudApp'
import type { Identity } from './identity'

/** From here on it prepares what Safari must have before a press, or its popup would come too late. */
const auth = getAuth(cloudApp)

export const cloudIdentity: Identity = {
  async signIn() {
    // The last account leaves while the popup opens, which can't wait for it either.
    const [{ user }] = await Promise.all([
      signInWithPopup(auth, new GoogleAuthProvider()),
      signOut(auth),
    ])
    return user.getIdToken()
  },
  signOut: () => signOut(auth),
}
