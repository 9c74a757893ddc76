import { matchRoutes } from 'react-router'
import { addresses } from '@/addresses'
import { stored } from '@/api/stored'

const key = 'redirectAfterLogin'

/**
 * Accepts only paths of this client, so that a stored address never leads to another site. Browsers
 * ignore tabs and line breaks in addresses, so paths with these are refused, too.
 */
export const isInternalAddress = (url: string) => /^\/(?![/\\])[^\t\r\n]*$/.test(url)

/**
 * The saved address can't be one of these pages, because they redirect signed-in users to the saved
 * address.
 */
const { login, register, forgotPassword, resetPassword } = addresses
const guestPages = [login, register, forgotPassword, resetPassword].map((path) => ({ path }))

export const redirectTarget = {
  saveRedirectUrl(url?: string) {
    stored.set(key, url || window.location.pathname + window.location.search)
  },
  getRedirectUrl(): string | null {
    const url = stored.get(key)
    return url && isInternalAddress(url) && !matchRoutes(guestPages, url) ? url : null
  },
  clearRedirectUrl() {
    stored.remove(key)
  },
  getAndClearRedirectUrl(): string | null {
    const url = redirectTarget.getRedirectUrl()
    redirectTarget.clearRedirectUrl()
    return url
  },
}

/** Returns functions that store and read the address to open after the sign-in. */
export const useRedirectAfterLogin = () => redirectTarget
