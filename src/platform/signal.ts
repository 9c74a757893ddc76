import { settings } from '@/settings'
import { cloudConfig } from './cloud'

/** Provides the number of a user's unread notifications. */
export interface UnreadCountSource {
  /** Reports the count now and after every change. Resolves to a function that unsubscribes. */
  follow(
    userId: number,
    onCount: (count: number) => void,
    onFailure: (failure: unknown) => void,
  ): Promise<() => void>
  clear(userId: number): Promise<void>
}

const unconfigured: UnreadCountSource = {
  follow(_, onCount) {
    onCount(0)
    return Promise.resolve(() => {})
  },
  clear: () => Promise.resolve(),
}

async function loadUnreadCountSource(): Promise<UnreadCountSource> {
  if (cloudConfig) return (await import('./signal.cloud')).cloudCountSource
  return settings.localPlatform ? (await import('./signal.local')).localCountSource : unconfigured
}

/**
 * Reports the number of a user's unread notifications. After the returned function is called,
 * nothing more is reported.
 */
export function followUnreadCount(
  userId: number,
  onCount: (count: number) => void,
  onFailure: (failure: unknown) => void,
): () => void {
  let hasStopped = false
  const unlessStopped =
    <T>(report: (value: T) => void) =>
    (value: T) => {
      if (!hasStopped) report(value)
    }
  const subscribing = loadUnreadCountSource().then((source) =>
    source.follow(userId, unlessStopped(onCount), unlessStopped(onFailure)),
  )
  subscribing.catch(unlessStopped(onFailure))
  return () => {
    hasStopped = true
    subscribing.then((unsubscribe) => unsubscribe()).catch(() => {})
  }
}

export const clearUnreadCount = async (userId: number) =>
  (await loadUnreadCountSource()).clear(userId)
