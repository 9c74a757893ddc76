import { emptyDatabase } from '@/offline/db'
import { onUserChange } from '@/session/userChange'
import { RUNTIME_CACHE } from './pwa/worker'

/** What one person's use leaves on the device and the next one must not find. */
export function registerCleanUps() {
  onUserChange('offline database', emptyDatabase)
  // Only a secure address has caches.
  if ('caches' in window) onUserChange('stored API answers', () => caches.delete(RUNTIME_CACHE))
}
