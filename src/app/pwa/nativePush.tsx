import { PushNotifications } from '@capacitor/push-notifications'
import { unattendedClient } from '@/api/client'
import { platformName } from '@/platform/bridge'
import { currentUser } from '@/session/user'
import { toast } from '@/ui/toast'

async function sendToken(token: string) {
  const user = currentUser()
  if (!user) {
    console.log('User not authenticated. Token will be sent on login.')
    return
  }
  const body = { token, platform: platformName(), user_id: user.id }
  try {
    await unattendedClient.post('/fcm-tokens', body)
  } catch (error) {
    console.error('Error sending FCM token to backend:', error)
  }
}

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
    void sendToken(value)
  })
  await PushNotifications.addListener('registrationError', (error) =>
    console.error(`Error on registration: ${JSON.stringify(error)}`),
  )
}

export const endNativePush = () => PushNotifications.removeAllListeners()
