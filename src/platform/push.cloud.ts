import { getMessaging, getToken } from 'firebase/messaging'
import { settings } from '@/settings'
import { cloudApp } from './cloudApp'

/** The browser asks the user for permission when it has not yet. */
export const requestPushToken = (serviceWorkerRegistration: ServiceWorkerRegistration) =>
  getToken(getMessaging(cloudApp), {
    vapidKey: settings.pushKey,
    serviceWorkerRegistration,
  })
