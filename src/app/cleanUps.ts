import { emptyDatabase } from '@/offline/db'
import { onUserChange } from '@/session/userChange'

/** What one person's use leaves on the device and the next one must not find. */
export function registerCleanUps() {
  onUserChange('offline database', emptyDatabase)
}
