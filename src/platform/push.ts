import { cloudConfig } from './cloud'

/**
 * The token under which the cloud service sends push messages to this browser. There is none without a
 * cloud project or without service workers; with them it waits until one is active.
 */
export async function webPushToken(): Promise<string | undefined> {
  if (!cloudConfig || !('serviceWorker' in navigator)) return undefined
  const registration = await navigator.serviceWorker.ready
  return (await import('./push.cloud')).requestPushToken(registration)
}
