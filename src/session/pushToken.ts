import { del, path, post } from '@/api/request'
import { stored } from '@/api/stored'
import { fetchWebPushToken } from '@/platform/push'
import { createSameUserCheck } from './userChange'

/** Local storage key of the push token that this device last registered. */
export const pushTokenKey = 'fcm_token'

/** Registers this device for the signed-in user's push messages. */
export async function registerPushToken(): Promise<void> {
  const isSameUser = createSameUserCheck()
  try {
    const token = await fetchWebPushToken()
    if (!token || !isSameUser()) return
    await post(path`/fcm-tokens`, null, { token })
    if (isSameUser()) stored.set(pushTokenKey, token)
  } catch (failure) {
    console.error('An error occurred while retrieving token. ', failure)
  }
}

/**
 * Stops push messages to this device. Call it before the sign-out, because the request needs the
 * access token.
 */
export async function withdrawPushToken(): Promise<void> {
  const token = stored.get(pushTokenKey)
  if (!token) return
  try {
    const logText = 'Failed to remove FCM token on logout'
    await del(path`/fcm-tokens`, logText, { token }, { timeout: 5000 })
    stored.remove(pushTokenKey)
  } catch {
    // A failed request must not prevent the sign-out.
  }
}
