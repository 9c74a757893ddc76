import { PushNotifications } from '@capacitor/push-notifications'
import { apiClient, backgroundClient } from '@/api/client'
import { statusOf } from '@/api/request'
import { platformName } from '@/platform/bridge'
import { currentUser, useSession } from '@/session/user'
import { toast } from '@/ui/toast'

/** What the shell gave this device, with the user who gets their reminders there. */
let token: string | undefined
let receiver: number | undefined

/**
 * The token mostly comes before the user is restored or signed in, and only once a start. So it follows with the
 * next record of a user, also where there was no network. By then a lesson may be open, and only the client for
 * pages takes nobody away from it.
 */
async function sendToken(client = apiClient) {
  const user = currentUser()
  if (!token || !user || user.id === receiver || !navigator.onLine) return
  receiver = user.id
  const body = { token, platform: platformName(), user_id: user.id }
  try {
    await client.post('/fcm-tokens', body)
  } catch (error) {
    console.error('Error sending FCM token to backend:', error)
    if (statusOf(error) === undefined) receiver = undefined
  }
}

let stopFollowing: (() => void) | undefined

/** Only listens: the shell asks for permission and starts the registration. */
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
    receiver = undefined
    if (!currentUser()) console.log('User not authenticated. Token will be sent on login.')
    void sendToken(backgroundClient)
  })
  await PushNotifications.addListener('registrationError', (error) =>
    console.error(`Error on registration: ${JSON.stringify(error)}`),
  )
  stopFollowing = useSession.subscribe(() => void sendToken())
}

export function endNativePush() {
  stopFollowing?.()
  return PushNotifications.removeAllListeners()
}
