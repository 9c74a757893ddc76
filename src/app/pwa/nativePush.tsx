import { PushNotifications } from '@capacitor/push-notifications'
import { apiClient, clientWithErrorPage } from '@/api/client'
import { statusOf } from '@/api/request'
import { platformName } from '@/platform/bridge'
import { currentUser, useSession } from '@/session/user'
import { toast } from '@/ui/toast'

let pushToken: string | undefined
/** The user for whom the push token was sent. Undefined again if no response came. */
let attemptedForUserId: number | undefined

/**
 * Sends the push token to the server. The token usually arrives before the user is known, so each
 * change of the user record tries again.
 */
async function sendPushToken({ mayOpenErrorPage = false } = {}) {
  const user = currentUser()
  if (!pushToken || !user || user.id === attemptedForUserId || !navigator.onLine) return
  attemptedForUserId = user.id
  const body = { token: pushToken, platform: platformName(), user_id: user.id }
  const client = mayOpenErrorPage ? clientWithErrorPage : apiClient
  try {
    await client.post('/fcm-tokens', body)
  } catch (error) {
    console.error('Error sending FCM token to backend:', error)
    // Try again only if there was no response. After an error response, each change of the user
    // record would repeat the failing request.
    const hasResponse = statusOf(error) !== undefined
    if (!hasResponse) attemptedForUserId = undefined
  }
}

let unsubscribeFromSession: (() => void) | undefined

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
    pushToken = value
    attemptedForUserId = undefined // the new token wasn't sent yet
    if (currentUser()) void sendPushToken({ mayOpenErrorPage: true })
    else console.log('User not authenticated. Token will be sent on login.')
  })
  await PushNotifications.addListener('registrationError', (error) =>
    console.error(`Error on registration: ${JSON.stringify(error)}`),
  )
  // Send the token when a user signs in later. A failure must not open an error page then, because
  // the page could replace a lesson.
  unsubscribeFromSession = useSession.subscribe(() => void sendPushToken())
}

export function endNativePush() {
  unsubscribeFromSession?.()
  return PushNotifications.removeAllListeners()
}
