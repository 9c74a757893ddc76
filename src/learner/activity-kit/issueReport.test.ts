import { expect, test } from 'vitest'
import { describeBrowser } from './issueReport'

test.each([
  ['Mozilla/5.0 Chrome/120.0 Safari/537.36 Edg/120.0', 'Chrome'],
  ['Mozilla/5.0 (iPhone) FxiOS/8.3 Safari/605.1', 'Firefox'],
  ['Mozilla/5.0 (Macintosh) Version/17 Safari/605.1', 'Safari'],
  ['curl', 'Unknown'],
])('reads the user agent "%s" as %s', (userAgent, name) => {
  const browser = { userAgent, appVersion: '5.0 (X11)', platform: '' } as Navigator
  expect(describeBrowser(browser)).toEqual({
    browser_info: `${name} 5.0 (X11)`,
    device_info: 'Unknown',
  })
})
