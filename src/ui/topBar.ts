import { isNative } from '@/platform/bridge'
import { useDeviceType } from './useDeviceType'

/**
 * Extends the white background and the bottom line of a top bar across the whole window, beyond the page's column.
 * Forced colours don't apply to a `border-image`, so the class sets them itself.
 */
export const fullWidthBarClass =
  '[border-image:linear-gradient(var(--color-white)_calc(100%-1px),var(--color-line)_0)_fill_0//0_100vw] forced-colors:[--color-white:Canvas] forced-colors:[--color-line:CanvasText]'

/** Returns a margin for top bars, because the phone shell draws the status bar over the page. */
export function useStatusBarMargin() {
  const { isPhone, isTablet } = useDeviceType()
  if (!isNative()) return ''
  return isPhone ? 'mt-3' : isTablet ? 'mt-2' : ''
}
