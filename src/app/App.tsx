import { BrowserRouter } from 'react-router'
import { AuthProvider } from '@/session/AuthProvider'
import { ChecklistProvider } from '@/session/ChecklistProvider'
import { ErrorBoundary } from '@/session/ErrorBoundary'
import { GamificationProvider } from '@/session/GamificationProvider'
import { NotificationProvider } from '@/session/NotificationProvider'
import { SocialProvider } from '@/session/SocialProvider'
import { PageViewTracker } from './PageViewTracker'
import { ProgressSender } from './ProgressSender'
import { SessionExpiry } from './SessionExpiry'
import { AppRoutes } from './routes'
import { HttpErrorHandler } from './errors/HttpErrorHandler'
import { useNativePush, useStatusBarSetup } from './pwa/nativeShell'

/**
 * The order matters: each provider uses those around it, and only components inside the router can
 * navigate.
 */
export function App() {
  useStatusBarSetup()
  useNativePush()
  return (
    <ErrorBoundary>
      <AuthProvider>
        <ProgressSender />
        <SessionExpiry />
        <NotificationProvider>
          <GamificationProvider>
            <SocialProvider>
              <ChecklistProvider>
                {/* Without transitions, the next page's loading sign shows as soon as a link is
                pressed. */}
                <BrowserRouter useTransitions={false}>
                  <PageViewTracker />
                  <HttpErrorHandler>
                    <AppRoutes />
                  </HttpErrorHandler>
                </BrowserRouter>
              </ChecklistProvider>
            </SocialProvider>
          </GamificationProvider>
        </NotificationProvider>
      </AuthProvider>
    </ErrorBoundary>
  )
}
