import { settings } from '@/settings'
import { isNative } from './bridge'
import { cloudConfig } from './cloud'

/** The cloud service for Google sign-in. */
export interface Identity {
  /** Resolves to an identity token that the API accepts. Failures can have a `code`. */
  signIn(): Promise<string>
  signOut(): Promise<void>
}

/** A failure with the error code of the identity service. */
export class IdentityFailure extends Error {
  constructor(
    readonly code: string,
    message = code,
  ) {
    super(message)
  }
}

const unconfigured: Identity = {
  signIn: () => Promise.reject(new IdentityFailure('auth/configuration-not-found')),
  signOut: () => Promise.resolve(),
}

async function loadAdapter(): Promise<Identity> {
  if (cloudConfig) {
    return isNative()
      ? (await import('./identity.native')).nativeIdentity
      : (await import('./identity.cloud')).cloudIdentity
  }
  return settings.localPlatform ? (await import('./identity.local')).localIdentity : unconfigured
}

let adapter: Promise<Identity> | undefined

/**
 * Loads the code for signing in. Pages with a sign-in button call this when they open: Safari
 * allows a popup right after a click, but not after more code has loaded.
 */
export const loadSignInService = () =>
  (adapter ??= loadAdapter().catch((failure: unknown) => {
    adapter = undefined // load again at the next call
    throw failure
  }))

/** Sets up the phone shell's plugin. Call this once, before the first sign-in. */
export async function prepareSignIn() {
  if (isNative()) await (await import('./identity.native')).prepareNativeSignIn()
}
