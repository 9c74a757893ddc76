import { Suspense } from 'react'
import { Outlet } from 'react-router'
import { Loading } from '@/ui/states'

/** The matched page, or the sign that its code is on its way. */
export const PageOutlet = () => (
  <Suspense fallback={<Loading />}>
    <Outlet />
  </Suspense>
)

export function MainLayout() {
  return (
    <div className="flex min-h-dvh flex-col">
      <main className="container mx-auto mb-20 grow px-4 py-4 md:mb-0">
        <PageOutlet />
      </main>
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
