import { addresses } from '@/addresses'
import { redirectTarget } from './redirect'

/** Where each way of signing in leads. */
const landings = {
  /** Back to where the visitor wanted to go. */
  return: () => redirectTarget.getAndClearRedirectUrl() ?? addresses.home,
  /** A new learner sets up the profile first; the saved address waits for the next sign-in. */
  setup: () => addresses.profileSetup,
  returnOrSetup: () => redirectTarget.getAndClearRedirectUrl() ?? addresses.profileSetup,
  home: () => addresses.home,
}

let landing: keyof typeof landings = 'home'

/** A guest page says before it signs someone in where that leads; the guest guard goes there. */
export function landAt(next: keyof typeof landings) {
  landing = next
}

export function takeLanding(): string {
  const address = landings[landing]()
  landing = 'home'
  return address
}
