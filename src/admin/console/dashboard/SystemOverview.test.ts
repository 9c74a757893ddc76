import { expect, test } from 'vitest'
import { formatDuration } from './SystemOverview'

test.each([
  [3725, '1h 2m'],
  [59, '0h 0m'],
  [90_000, '25h 0m'],
  [null, '0h 0m'],
])('formats %s seconds as %s', (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text)
})
