import { isNative } from '@/platform/bridge'
import { useDeviceType } from './useDeviceType'

/**
 * Extends the white background and the bottom line of a top bar across the whole window, beyond the page's column.
 * - Forced colours don't apply to a `border-image`, so the class sets them itself.
 * - Phones that darken all pages at night leave a `border-image` white. Shadows are darkened, but reach only half a
 *   window further, so they replace the image only on narrow screens.
 */
export const fullWidthBarClass =
  '[border-image:linear-gradient(var(--color-white)_calc(100%-1px),var(--color-line)_0)_fill_0//0_100vw] forced-colors:[--color-white:Canvas] forced-colors:[--color-line:CanvasText]' +
  ' max-lg:not-forced-colors:[border-image-source:none] max-lg:not-forced-colors:shadow-[50vw_0_var(--color-white),-50vw_0_var(--color-white),0_1px_var(--color-line),50vw_1px_var(--color-line),-50vw_1px_var(--color-line)]'

/** Returns a margin for top bars, because the phone shell draws the status bar over the page. */
export function useStatusBarMargin() {
  const { isPhone, isTablet } = useDeviceType()
  if (!isNative()) return ''
  return isPhone ? 'mt-3' : isTablet ? 'mt-2' : ''
}
