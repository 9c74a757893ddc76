/*
 * Sorts the device into phone, tablet or desktop by its user agent and window size, and keeps the
 * result in the state of the component that uses the hook. Each resize or rotation reads both
 * again, so a desktop window can change its type while the user resizes it.
 */
import { useEffect, useState } from 'react'

export type DeviceType = 'phone' | 'tablet' | 'desktop'

const tabletAgent = /tablet|ipad|playbook|silk/
const mobileAgent =
  /mobile|iphone|ipod|android|blackberry|opera|mini|windows\sce|palm|smartphone|iemobile/

export function detectDeviceType(userAgent: string, width: number, height: number): DeviceType {
  const agent = userAgent.toLowerCase()
  const isTabletLength = (pixels: number) => pixels >= 768 && pixels <= 1366
  // Tablets come first, because an iPad's agent can also contain "mobile", which the next test
  // would take for a phone.
  if (tabletAgent.test(agent)) return 'tablet'
  if (mobileAgent.test(agent)) return 'phone'
  // One side is enough: 1500 × 950 is a tablet because of its height, while 1500 × 700 goes on to
  // the width and is a desktop.
  if (isTabletLength(width) || isTabletLength(height)) return 'tablet'
  return width < 768 ? 'phone' : 'desktop'
}

function readDevice() {
  const { innerWidth: width, innerHeight: height } = window
  return {
    deviceType: detectDeviceType(navigator.userAgent, width, height),
    screenSize: { width, height },
  }
}

/**
 * Detects whether the device is a phone, a tablet or a desktop. The first render already has the
 * result, because a second render would delay the start.
 */
export function useDeviceType() {
  const [{ deviceType, screenSize }, setDevice] = useState(readDevice)

  useEffect(() => {
    const updateDevice = () => setDevice(readDevice())
    window.addEventListener('resize', updateDevice)
    window.addEventListener('orientationchange', updateDevice)
    return () => {
      window.removeEventListener('resize', updateDevice)
      window.removeEventListener('orientationchange', updateDevice)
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
