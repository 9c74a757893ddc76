import { useEffect, useState } from 'react'

export type DeviceType = 'phone' | 'tablet' | 'desktop'

const tabletAgent = /tablet|ipad|playbook|silk/
const mobileAgent =
  /mobile|iphone|ipod|android|blackberry|opera|mini|windows\sce|palm|smartphone|iemobile/

export function deviceTypeOf(userAgent: string, width: number, height: number): DeviceType {
  const agent = userAgent.toLowerCase()
  const isTabletSide = (pixels: number) => pixels >= 768 && pixels <= 1366
  if (tabletAgent.test(agent)) return 'tablet'
  if (mobileAgent.test(agent)) return 'phone'
  if (isTabletSide(width) || isTabletSide(height)) return 'tablet'
  return width < 768 ? 'phone' : 'desktop'
}

function look() {
  const { innerWidth: width, innerHeight: height } = window
  return {
    deviceType: deviceTypeOf(navigator.userAgent, width, height),
    screenSize: { width, height },
  }
}

/** Tells phone, tablet and desktop apart, from the first drawing on: a second one would hold up the start. */
export function useDeviceType() {
  const [{ deviceType, screenSize }, setSeen] = useState(look)

  useEffect(() => {
    const lookAgain = () => setSeen(look())
    window.addEventListener('resize', lookAgain)
    window.addEventListener('orientationchange', lookAgain)
    return () => {
      window.removeEventListener('resize', lookAgain)
      window.removeEventListener('orientationchange', lookAgain)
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
