import { emptyDatabase } from '@/offline/db'
import { useSession } from '@/session/user'
import { onUserChange } from '@/session/userChange'
import { RUNTIME_CACHE } from '@/platform/worker'

/** What is kept on the device, and has to go with the person or the language that it is for. */
export function registerCleanUps() {
  onUserChange('offline database', emptyDatabase)
  // Only a secure address has caches.
  if ('caches' in window) onUserChange('stored API answers', () => caches.delete(RUNTIME_CACHE))

  useSession.subscribe(({ user }, { user: before }) => {
    if (!user || user.id !== before?.id || user.native_language === before.native_language) return
    emptyDatabase().catch((error: unknown) =>
      console.warn('Courses in the last language could not be dropped:', error),
    )
  })
}
