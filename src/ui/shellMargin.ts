import { isNative } from '@/platform/bridge'
import { useDeviceType } from './useDeviceType'

/** Keeps a top bar clear of the status bar, which the phone shell lays over the page. */
export function useShellMargin() {
  const { isPhone, isTablet } = useDeviceType()
  if (!isNative()) return ''
  return isPhone ? 'mt-3' : isTablet ? 'mt-2' : ''
}
