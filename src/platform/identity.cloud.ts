import { GoogleAuthProvider, getAuth, signInWithPopup, signOut } from 'firebase/auth'
import { cloudApp } from './cloud'
import type { Identity } from './identity'

export const cloudIdentity: Identity = {
  async signIn() {
    const auth = getAuth(await cloudApp())
    await signOut(auth) // or the popup would take the last account without asking
    const { user } = await signInWithPopup(auth, new GoogleAuthProvider())
    return user.getIdToken()
  },
  async signOut() {
    await signOut(getAuth(await cloudApp()))
  },
}
