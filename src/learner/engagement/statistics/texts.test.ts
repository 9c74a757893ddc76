import { expect, test } from 'vitest'
import { i18n } from '@/i18n'
import { formatDuration, formatPercentage } from './texts'

test('formats numbers with one decimal, keeps texts, and returns an empty text for a missing percentage', () => {
  const texts = [66.666, 45, '50', null, undefined].map(formatPercentage)
  expect(texts).toEqual(['66.7%', '45.0%', '50%', '', ''])
})

test.each([
  [3725, '1 giờ 2 phút'],
  [90_000, '25 giờ 0 phút'],
  [undefined, '0 giờ 0 phút'],
  ['', '0 giờ 0 phút'],
  [Number.NaN, '0 giờ 0 phút'],
])('formats %s seconds as "%s"', (seconds, text) => {
  expect(formatDuration(i18n.t, seconds)).toBe(text)
})
