import { IdentityFailure, type Identity } from './identity'

/** The local server's page of demo accounts, in the place of Google's popup. */
export const localIdentity: Identity = {
  signIn: () =>
    new Promise((resolve, reject) => {
      const popup = window.open('/local/google', 'google', 'popup,width=420,height=560')
      if (!popup) return reject(new IdentityFailure('auth/popup-blocked'))

      const finish = (settlePromise: () => void) => {
        clearInterval(watch)
        window.removeEventListener('message', receive)
        settlePromise()
      }
      const receive = (event: MessageEvent<{ idToken?: string }>) => {
        const idToken = event.data?.idToken
        if (event.source === popup && event.origin === window.location.origin && idToken) {
          finish(() => resolve(idToken))
        }
      }
      const watch = setInterval(() => {
        if (!popup.closed) return
        // The popup closes itself after its answer, which may still be on its way.
        setTimeout(
          () => finish(() => reject(new IdentityFailure('auth/popup-closed-by-user'))),
          300,
        )
      }, 300)
      window.addEventListener('message', receive)
    }),
  signOut: () => Promise.resolve(),
}
