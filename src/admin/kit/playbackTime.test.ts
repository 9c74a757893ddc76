import { expect, test } from 'vitest'
import { formatPlaybackTime } from './playbackTime'

test.each([
  [59.9, '0:59'],
  ['727', '12:07'],
  [3599, '59:59'],
  [3725.5, '1:02:05'],
  [-5, '0:00'],
  [null, '0:00'],
  [undefined, '0:00'],
  ['soon', '0:00'],
  [Infinity, '0:00'],
])('formats %j seconds as %s', (seconds, text) => {
  expect(formatPlaybackTime(seconds)).toBe(text)
})
