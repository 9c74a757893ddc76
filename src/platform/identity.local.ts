import { IdentityFailure, type Identity } from './identity'

/** Signs in through the local server's page of demo accounts, which replaces Google's popup. */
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
        // The popup sends a message and then closes itself. Wait a moment, because the message may
        // still arrive.
        setTimeout(
          () => finish(() => reject(new IdentityFailure('auth/popup-closed-by-user'))),
          300,
        )
      }, 300)
      window.addEventListener('message', receive)
    }),
  signOut: () => Promise.resolve(),
}
