import { useEffect, useState } from 'react'

export type DeviceType = 'phone' | 'tablet' | 'desktop'

const tabletAgent = /tablet|ipad|playbook|silk/
const mobileAgent =
  /mobile|iphone|ipod|android|blackberry|opera|mini|windows\sce|palm|smartphone|iemobile/

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

export function deviceTypeOf(userAgent: string, width: number, height: number): DeviceType {
  const agent = userAgent.toLowerCase()
  const isTabletSide = (pixels: number) => pixels >= 768 && pixels <= 1366
  if (tabletAgent.test(agent)) return 'tablet'
  if (mobileAgent.test(agent)) return 'phone'
  if (isTabletSide(width) || isTabletSide(height)) return 'tablet'
  return width < 768 ? 'phone' : 'desktop'
}

/** Tells phone, tablet and desktop apart; "desktop" until the first look. */
export function useDeviceType() {
  const [deviceType, setDeviceType] = useState<DeviceType>('desktop')
  const [screenSize, setScreenSize] = useState(windowSize)

  useEffect(() => {
    const look = () => {
      const size = windowSize()
      setScreenSize(size)
      setDeviceType(deviceTypeOf(navigator.userAgent, size.width, size.height))
    }
    look()
    window.addEventListener('resize', look)
    window.addEventListener('orientationchange', look)
    return () => {
      window.removeEventListener('resize', look)
      window.removeEventListener('orientationchange', look)
    }
  }, [])

  return {
    deviceType,
    screenSize,
    isPhone: deviceType === 'phone',
    isTablet: deviceType === 'tablet',
    isDesktop: deviceType === 'desktop',
    getSafeAreaClass: () =>
      deviceType === 'desktop' ? 'safe-content' : `${deviceType}-safe-content`,
    isLargeTablet: () => deviceType === 'tablet' && screenSize.width > 960,
  }
}
