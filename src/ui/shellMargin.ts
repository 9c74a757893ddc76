import { isNative } from '@/platform/bridge'
import { useDeviceType } from './useDeviceType'

/** Returns a margin for top bars, because the phone shell draws the status bar over the page. */
export function useStatusBarMargin() {
  const { isPhone, isTablet } = useDeviceType()
  if (!isNative()) return ''
  return isPhone ? 'mt-3' : isTablet ? 'mt-2' : ''
}
