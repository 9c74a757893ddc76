declare const self: ServiceWorkerGlobalScope

interface PushMessage {
  notification?: { title?: string; body?: string }
}

/** Shows a push message, unless a window of the app is visible. */
export async function showPushMessage(message: PushMessage | undefined) {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  if (windows.some((window) => window.visibilityState === 'visible')) return
  console.log('Background message received:', message)
  if (!message?.notification) return
  const { title = '', body } = message.notification
  await self.registration.showNotification(title, { body, icon: '/images/icon-192.png' })
}
