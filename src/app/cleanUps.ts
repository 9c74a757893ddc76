import { deleteAnswersOfOthers } from '@/learner/exams/storedAnswers'
import { clearDatabase } from '@/offline/db'
import { useSession } from '@/session/user'
import { onUserChange } from '@/session/userChange'
import { CACHE_NAME, RUNTIME_CACHE, workerAddress } from '@/platform/worker'
import { settings } from '@/settings'

/**
 * Deletes the offline copies after a failed render: an invalid copy would cause the same failure at
 * each start. If the server can't be reached, the copies stay, because nothing could replace them.
 */
export async function deleteOfflineCopiesAfterRenderFailure() {
  try {
    await fetch(workerAddress, { cache: 'no-store' }) // never answered from a cache
    await clearDatabase()
  } catch (error) {
    console.warn('Copies could not be dropped:', error)
  }
}

/**
 * Deletes uploaded pictures from the cache. The service worker stores them together with the
 * client's own files if both come from the same server.
 */
async function deleteCachedPictures() {
  const cache = await caches.open(CACHE_NAME)
  const pictures = (await cache.keys()).filter(({ url }) =>
    url.startsWith(`${settings.storageBase}/`),
  )
  await Promise.all(pictures.map((picture) => cache.delete(picture)))
}

/** Registers what must be deleted from the device when the user or the user's language changes. */
export function registerCleanUps() {
  onUserChange('offline database', clearDatabase)
  // Browsers support caches only on secure addresses.
  if ('caches' in window) {
    onUserChange('stored API answers', () => caches.delete(RUNTIME_CACHE))
    onUserChange('stored pictures', deleteCachedPictures)
  }

  useSession.subscribe(({ user }, { user: previousUser, loading }) => {
    const isSameUser = user && user.id === previousUser?.id
    // `onUserChange` would delete the answers at the sign-out, but learners who sign in again must find their own.
    const hasSignedIn = user && !isSameUser && !loading // `loading` is true when the client starts
    if (hasSignedIn) deleteAnswersOfOthers(user.id)
    const hasChangedLanguage = isSameUser && user.native_language !== previousUser.native_language
    if (!hasChangedLanguage) return
    clearDatabase().catch((error: unknown) =>
      console.warn('Courses in the last language could not be dropped:', error),
    )
  })
}
