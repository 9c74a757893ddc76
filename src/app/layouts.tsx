import { Suspense } from 'react'
import { Outlet } from 'react-router'
import { useAuth } from '@/session/AuthProvider'
import { Loading } from '@/ui/states'
import { Footer } from './chrome/Footer'
import { Navbar } from './chrome/Navbar'
import { bar } from '@/session/page'
import { ProgressSender } from './ProgressSender'
import { PushTokenRegistrar } from './pwa/PushTokenRegistrar'

const BottomNavigation = bar(() => import('./chrome/BottomNavigation'))

/** The matched page, or the sign that its code is on its way. */
export const PageOutlet = () => (
  <Suspense fallback={<Loading />}>
    <Outlet />
  </Suspense>
)

export function MainLayout() {
  const { user } = useAuth()
  return (
    <div className="flex min-h-dvh flex-col">
      {user && <PushTokenRegistrar />}
      {user && <ProgressSender />}
      <Navbar />
      {/* On narrow screens the bottom bar lies over the page. */}
      <main className="container mx-auto mb-20 grow px-4 py-4 lg:mb-0">
        <PageOutlet />
      </main>
      <Footer />
      {user && (
        <Suspense>
          <BottomNavigation />
        </Suspense>
      )}
    </div>
  )
}

/** A bare frame without bars, for games, the story reader and lesson activities. */
export function FullscreenLayout() {
  return (
    <div className="flex min-h-dvh flex-col">
      <main className="container mx-auto flex grow flex-col">
        <PageOutlet />
      </main>
    </div>
  )
}
