import { expect, test } from 'vitest'
import { i18n } from '@/i18n'
import { durationText, percentageText } from './texts'

test('percentages have one decimal, unless they come as a text or not at all', () => {
  const texts = [66.666, 45, '50', null, undefined].map(percentageText)
  expect(texts).toEqual(['66.7%', '45.0%', '50%', '', ''])
})

test.each([
  [3725, '1 giờ 2 phút'],
  [90_000, '25 giờ 0 phút'],
  [undefined, '0 giờ 0 phút'],
  ['', '0 giờ 0 phút'],
  [Number.NaN, '0 giờ 0 phút'],
])('%s seconds read "%s"', (seconds, text) => {
  expect(durationText(i18n.t, seconds)).toBe(text)
})
