import { matchRoutes } from 'react-router'
import { addresses } from '@/addresses'
import { stored } from '@/api/stored'

const key = 'redirectAfterLogin'

/** Only addresses of this client: a stored text must never lead to another site. Browsers skip tabs and line breaks. */
export const isOwnAddress = (url: string) => /^\/(?![/\\])[^\t\r\n]*$/.test(url)

/** Pages that send whoever is signed in on to the return address, and so can't be one. */
const { login, register, forgotPassword, resetPassword } = addresses
const guestPages = [login, register, forgotPassword, resetPassword].map((path) => ({ path }))

export const redirectTarget = {
  saveRedirectUrl(url?: string) {
    stored.set(key, url || window.location.pathname + window.location.search)
  },
  getRedirectUrl(): string | null {
    const url = stored.get(key)
    return url && isOwnAddress(url) && !matchRoutes(guestPages, url) ? url : null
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

/** Where a visitor wanted to go before signing in, remembered across restarts. */
export const useRedirectAfterLogin = () => redirectTarget
