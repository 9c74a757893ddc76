import { isNative } from '@/platform/bridge'
import { useDeviceType } from './useDeviceType'

/** Extends the white background and the bottom line of a top bar across the whole window, beyond the page's column. */
export const fullWidthBarClass =
  '[border-image:linear-gradient(white_calc(100%-1px),var(--color-line)_0)_fill_0//0_100vw]'

/** Returns a margin for top bars, because the phone shell draws the status bar over the page. */
export function useStatusBarMargin() {
  const { isPhone, isTablet } = useDeviceType()
  if (!isNative()) return ''
  return isPhone ? 'mt-3' : isTablet ? 'mt-2' : ''
}
