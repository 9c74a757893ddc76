import { emptyDatabase } from '@/offline/db'
import { useSession } from '@/session/user'
import { onUserChange } from '@/session/userChange'
import { CACHE_NAME, RUNTIME_CACHE } from '@/platform/worker'
import { settings } from '@/settings'

/**
 * A record that no page can draw must not be drawn again at every start until it is old. Without a network
 * the copies stay: nothing could replace them.
 */
export function dropOddCopies() {
  if (!navigator.onLine) return
  emptyDatabase().catch((error: unknown) => console.warn('Copies could not be dropped:', error))
}

/** The worker keeps uploaded pictures beside the client's own files when both come from one address. */
async function forgetPictures() {
  const cache = await caches.open(CACHE_NAME)
  const pictures = (await cache.keys()).filter(({ url }) =>
    url.startsWith(`${settings.storageBase}/`),
  )
  await Promise.all(pictures.map((picture) => cache.delete(picture)))
}

/** What is kept on the device, and has to go with the person or the language that it is for. */
export function registerCleanUps() {
  onUserChange('offline database', emptyDatabase)
  // Only a secure address has caches.
  if ('caches' in window) {
    onUserChange('stored API answers', () => caches.delete(RUNTIME_CACHE))
    onUserChange('stored pictures', forgetPictures)
  }

  useSession.subscribe(({ user }, { user: before }) => {
    if (!user || user.id !== before?.id || user.native_language === before.native_language) return
    emptyDatabase().catch((error: unknown) =>
      console.warn('Courses in the last language could not be dropped:', error),
    )
  })
}
