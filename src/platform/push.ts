import { cloudConfig } from './cloud'

/**
 * Returns the token for push messages to this browser, as soon as a service worker is active.
 * Returns undefined if there is no cloud project or the browser has no service workers.
 */
export async function fetchWebPushToken(): Promise<string | undefined> {
  if (!cloudConfig || !('serviceWorker' in navigator)) return undefined
  const registration = await navigator.serviceWorker.ready
  return (await import('./push.cloud')).requestPushToken(registration)
}
