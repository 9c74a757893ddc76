import { settings } from '@/settings'
import { isNative } from './bridge'
import { cloudConfig } from './cloud'

/** The cloud identity service behind Google sign-in. */
export interface Identity {
  /** Resolves to an identity token that the API accepts. Failures may carry a `code`. */
  signIn(): Promise<string>
  signOut(): Promise<void>
}

/** A failure as the identity service reports it. */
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
 * The adapter loads when it is first needed. A page that offers to sign in needs it as it opens: Safari lets a press
 * open a window, but nothing that arrives after it.
 */
export const identity = () =>
  (adapter ??= loadAdapter().catch((failure: unknown) => {
    adapter = undefined // the next press tries again
    throw failure
  }))

/** The phone shell's plugin has to be set up once before the first sign-in. */
export async function prepareIdentity() {
  if (isNative()) await (await import('./identity.native')).prepareNativeIdentity()
}
