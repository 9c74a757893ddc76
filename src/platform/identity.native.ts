import { SocialLogin } from '@capgo/capacitor-social-login'
import { GoogleAuthProvider, getAuth, signInWithCredential } from 'firebase/auth'
import { settings } from '@/settings'
import { cloudApp } from './cloudApp'
import type { Identity } from './identity'

export const prepareNativeSignIn = () =>
  SocialLogin.initialize({ google: { webClientId: settings.googleClientId, mode: 'online' } })

export const nativeIdentity: Identity = {
  async signIn() {
    const { result } = await SocialLogin.login({
      provider: 'google',
      options: { scopes: ['email', 'profile'] },
    })
    const idToken = 'idToken' in result ? result.idToken : null
    const credential = GoogleAuthProvider.credential(idToken)
    const { user } = await signInWithCredential(getAuth(cloudApp), credential)
    return user.getIdToken()
  },
  signOut: () => SocialLogin.logout({ provider: 'google' }),
}
