export type PlatformName = 'web' | 'android' | 'ios'

declare global {
  interface Window {
    /** Set by the phone shell before the page's scripts run. */
    Capacitor?: { getPlatform?: () => string }
  }
}

export function platformName(): PlatformName {
  const name = window.Capacitor?.getPlatform?.()
  return name === 'android' || name === 'ios' ? name : 'web'
}

export const isNative = () => platformName() !== 'web'
