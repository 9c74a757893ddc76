/*
 * Checks that a user agent naming a tablet or phone beats the window size, and that otherwise one
 * side of 768 to 1366 pixels makes a tablet.
 */
import { expect, test } from 'vitest'
import { detectDeviceType } from './useDeviceType'

test.each([
  ['Mozilla/5.0 (iPad; CPU OS 16_6 like Mac OS X) Mobile/15E148', 400, 500, 'tablet'],
  ['Mozilla/5.0 (Linux; Android 13)', 1000, 1300, 'phone'],
  ['Mozilla/5.0 (X11; Linux x86_64)', 1500, 950, 'tablet'],
  ['Mozilla/5.0 (X11; Linux x86_64)', 1500, 700, 'desktop'],
  ['Mozilla/5.0 (X11; Linux x86_64)', 700, 600, 'phone'],
])('detects %s with %i × %i pixels as a %s', (agent, width, height, expected) => {
  expect(detectDeviceType(agent, width, height)).toBe(expected)
})
