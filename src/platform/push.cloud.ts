import { getMessaging, getToken } from 'firebase/messaging'
import { settings } from '@/settings'
import { cloudApp } from './cloud'

/** The browser asks the user for permission when it has not yet. */
export const requestToken = async (serviceWorkerRegistration: ServiceWorkerRegistration) =>
  getToken(getMessaging(await cloudApp()), {
    vapidKey: settings.pushKey,
    serviceWorkerRegistration,
  })
