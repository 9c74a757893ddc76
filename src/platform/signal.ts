import { settings } from '@/settings'
import { cloudConfig } from './cloud'

/** Where the server keeps each user's number of unread notifications for the client to watch. */
export interface UnreadSignal {
  /** Reports the count now and after every change. Resolves to the function that ends this. */
  follow(
    userId: number,
    onCount: (count: number) => void,
    onFailure: (failure: unknown) => void,
  ): Promise<() => void>
  /** Sets the count to 0. */
  clear(userId: number): Promise<void>
}

const unconfigured: UnreadSignal = {
  follow(_, onCount) {
    onCount(0)
    return Promise.resolve(() => {})
  },
  clear: () => Promise.resolve(),
}

async function loadSignal(): Promise<UnreadSignal> {
  if (cloudConfig) return (await import('./signal.cloud')).cloudSignal
  return settings.localPlatform ? (await import('./signal.local')).localSignal : unconfigured
}

/** Follows a user's count. Once the function it returns was called, nothing is reported any more. */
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
  const subscription = loadSignal().then((source) =>
    source.follow(userId, unlessStopped(onCount), unlessStopped(onFailure)),
  )
  subscription.catch(unlessStopped(onFailure))
  return () => {
    hasStopped = true
    subscription.then((unsubscribe) => unsubscribe()).catch(() => {})
  }
}

export const clearUnreadCount = async (userId: number) => (await loadSignal()).clear(userId)
