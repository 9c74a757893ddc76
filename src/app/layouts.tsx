import { useLayoutEffect } from 'react'
import { useAuth } from '@/session/AuthProvider'
import { Footer } from './chrome/Footer'
import { Navbar } from './chrome/Navbar'
import { useNoPullToReload } from '@/ui/pullToReload'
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
 * A layout for games, the story reader and lessons. It has no navigation and no offer to install the client,
 * because they could cover buttons.
 */
export function FullscreenLayout() {
  useNoPullToReload() // the lesson or game would start again
  useLayoutEffect(() => {
    // Browsers that translate pages would translate the sentences to learn, too, and React can't update texts that were
    // replaced. Dialogs are outside `main`.
    const elements = [document.documentElement, document.body]
    for (const { classList } of elements) classList.add('notranslate')
    return () => {
      for (const { classList } of elements) classList.remove('notranslate')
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
