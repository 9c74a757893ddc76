import { del, path } from '@/api/request'
import { stored } from '@/api/stored'

/** Local storage holds the push token that this device last registered. */
export const pushTokenKey = 'fcm_token'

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
