import { PushNotifications } from '@capacitor/push-notifications'
import { apiClient, backgroundClient } from '@/api/client'
import { statusOf } from '@/api/request'
import { platformName } from '@/platform/bridge'
import { currentUser, useSession } from '@/session/user'
import { toast } from '@/ui/toast'

/** The push token of this device, and the id of the user for whom the server has registered it. */
let token: string | undefined
let registeredUserId: number | undefined

/**
 * Sends the push token to the server. The token usually arrives before the user is known, so each
 * change of the user record tries again.
 */
async function sendToken(client = apiClient) {
  const user = currentUser()
  if (!token || !user || user.id === registeredUserId || !navigator.onLine) return
  registeredUserId = user.id
  const body = { token, platform: platformName(), user_id: user.id }
  try {
    await client.post('/fcm-tokens', body)
  } catch (error) {
    console.error('Error sending FCM token to backend:', error)
    // Try again only if there was no response. After an error response, each change of the user
    // record would repeat the failing request.
    if (statusOf(error) === undefined) registeredUserId = undefined
  }
}

let unsubscribe: (() => void) | undefined

/**
 * Adds the listeners for push messages. The phone shell asks for the permission and registers the
 * device.
 */
export async function setupNativePush() {
  await PushNotifications.addListener('pushNotificationReceived', (message) => {
    console.log('Push notification received: ', message)
    toast.info(
      <>
        <strong className="block">{message.title}</strong>
        {message.body}
      </>,
    )
  })
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    console.log('Push notification action performed: ', notification),
  )
  await PushNotifications.addListener('registration', ({ value }) => {
    console.log('Push registration success')
    token = value
    registeredUserId = undefined
    if (!currentUser()) console.log('User not authenticated. Token will be sent on login.')
    void sendToken(backgroundClient)
  })
  await PushNotifications.addListener('registrationError', (error) =>
    console.error(`Error on registration: ${JSON.stringify(error)}`),
  )
  // Later attempts use `apiClient`, because a failure of `backgroundClient` would open an error page,
  // possibly in the middle of a lesson.
  unsubscribe = useSession.subscribe(() => void sendToken())
}

export function endNativePush() {
  unsubscribe?.()
  return PushNotifications.removeAllListeners()
}
