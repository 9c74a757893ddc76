import { addresses } from '@/addresses'
import { redirectTarget } from './redirect'

/** The pages that can open after a sign-in. */
const landings = {
  /** The page that the visitor tried to open before signing in. */
  return: () => redirectTarget.getAndClearRedirectUrl() ?? addresses.home,
  /**
   * The profile form for new learners. The page that the visitor tried to open stays saved, and
   * opens after the learner's next sign-in.
   */
  setup: () => addresses.profileSetup,
  returnOrSetup: () => redirectTarget.getAndClearRedirectUrl() ?? addresses.profileSetup,
  home: () => addresses.home,
}

let landing: keyof typeof landings = 'home'

/**
 * Sets the page that opens after the next sign-in. The sign-in pages call this function before they
 * sign a user in.
 */
export function setLandingPage(page: keyof typeof landings) {
  landing = page
}

export function takeLandingAddress(): string {
  const address = landings[landing]()
  landing = 'home'
  return address
}
