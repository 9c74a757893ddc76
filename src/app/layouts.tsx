import { useLayoutEffect } from 'react'
import { useAuth } from '@/session/AuthProvider'
import { Footer } from './chrome/Footer'
import { Navbar } from './chrome/Navbar'
import { navigationBar } from '@/session/page'
import { PageOutlet } from '@/session/PageOutlet'
import { PushTokenRegistrar } from './pwa/PushTokenRegistrar'
import { PwaInstallPrompt } from './pwa/PwaInstallPrompt'

const BottomNavigation = navigationBar(() => import('./chrome/BottomNavigation'))

export function MainLayout() {
  const { user } = useAuth()
  return (
    <div className="flex min-h-dvh flex-col">
      {user && <PushTokenRegistrar />}
      <Navbar />
      {/* The bottom margin keeps the page clear of the navigation on narrow screens. */}
      <main className="mx-auto mb-20 w-full max-w-frame grow px-4 py-4 lg:mb-0 lg:py-6">
        <PageOutlet />
      </main>
      <Footer />
      {user && <BottomNavigation />}
      <PwaInstallPrompt />
    </div>
  )
}

/**
 * - `notranslate`: browsers that translate pages would translate the sentences to learn, too, and React can't update texts
 *   that were replaced.
 * - `overscroll-y-contain`: pulling the page down would reload it, and the lesson or game would start again.
 */
const documentClasses = ['notranslate', 'overscroll-y-contain']

/**
 * A layout for games, the story reader and lessons. It has no navigation and no offer to install the client,
 * because they could cover buttons.
 */
export function FullscreenLayout() {
  useLayoutEffect(() => {
    // Dialogs are outside `main`, and some browsers take the overscroll behaviour from `html`, others from `body`.
    const elements = [document.documentElement, document.body]
    for (const { classList } of elements) classList.add(...documentClasses)
    return () => {
      for (const { classList } of elements) classList.remove(...documentClasses)
    }
  }, [])
  return (
    <div className="flex min-h-dvh flex-col">
      <main translate="no" className="notranslate container mx-auto flex grow flex-col">
        <PageOutlet />
      </main>
    </div>
  )
}
