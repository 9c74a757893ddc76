import { getMessaging, getToken } from 'firebase/messaging'
import { settings } from '@/settings'
import { cloudApp } from './cloudApp'

/** If the user hasn't decided about push messages yet, the browser asks for permission. */
export const requestPushToken = (serviceWorkerRegistration: ServiceWorkerRegistration) =>
  getToken(getMessaging(cloudApp), {
    vapidKey: settings.pushKey,
    serviceWorkerRegistration,
  })
