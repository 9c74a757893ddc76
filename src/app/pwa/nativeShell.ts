import { useEffect } from 'react'
import { isNative } from '@/platform/bridge'

async function setUpStatusBar() {
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await StatusBar.setStyle({ style: Style.Light })
  await StatusBar.setBackgroundColor({ color: '#ffffff' })
  await StatusBar.setOverlaysWebView({ overlay: false })
}

/** In the phone shell, sets a white status bar with dark icons, and places the page below the bar. */
export function useStatusBarSetup() {
  useEffect(() => {
    if (!isNative()) return
    setUpStatusBar().catch((error: unknown) => console.error('Error setting up status bar:', error))
  }, [])
}

/** In the phone shell, listens for push messages while the client runs. */
export function useNativePush() {
  useEffect(() => {
    if (!isNative()) return
    const push = import('./nativePush')
    push
      .then(({ setupNativePush }) => setupNativePush())
      .catch((error: unknown) => console.error('Push notifications are not available:', error))
    return () => {
      push
        .then(({ endNativePush }) => endNativePush())
        .catch((error: unknown) => console.error('Failed to cleanup push notifications:', error))
    }
  }, [])
}
