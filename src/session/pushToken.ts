import { del, path, post } from '@/api/request'
import { stored } from '@/api/stored'
import { webPushToken } from '@/platform/push'
import { createSameUserCheck } from './userChange'

/** Local storage holds the push token that this device last registered. */
export const pushTokenKey = 'fcm_token'

/** Lets the server send push messages for the signed-in user to this device. */
export async function registerPushToken(): Promise<void> {
  const isSameUser = createSameUserCheck()
  try {
    const token = await webPushToken()
    if (!token || !isSameUser()) return
    await post(path`/fcm-tokens`, null, { token })
    if (isSameUser()) stored.set(pushTokenKey, token)
  } catch (failure) {
    console.error('An error occurred while retrieving token. ', failure)
  }
}

/** Ends push messages to this device. It has to go before the sign-out, which ends the right to ask. */
export async function withdrawPushToken(): Promise<void> {
  const token = stored.get(pushTokenKey)
  if (!token) return
  try {
    await del(path`/fcm-tokens`, 'Failed to remove FCM token on logout', { token })
    stored.remove(pushTokenKey)
  } catch {
    // The token may be of no use any more; either way the sign-out goes on.
  }
}
