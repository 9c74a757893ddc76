import { render } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { BrowserRouter } from 'react-router'
import { AuthProvider } from '@/session/AuthProvider'
import { useSession } from '@/session/user'

/**
 * Renders content at an address of the client and restores the signed-in user, as the real start does. This
 * also restores the user's language, so call `changeLanguage` only afterwards.
 */
export function renderAt(address: string, content: ReactNode) {
  window.history.replaceState(null, '', address)
  useSession.setState({ user: null, loading: true })
  render(
    <AuthProvider>
      <BrowserRouter useTransitions={false}>{content}</BrowserRouter>
    </AuthProvider>,
  )
  return userEvent.setup()
}

export const currentAddress = () => window.location.pathname + window.location.search
