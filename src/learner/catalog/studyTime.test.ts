import { expect, test } from 'vitest'
import { i18n } from '@/i18n'
import { formatStudyTime } from './studyTime'

test.each([
  [0, '0 phút'],
  ['0', '0 giây'],
  [59, '59 giây'],
  [90, '1 phút'],
  [3725, '1 giờ 2 phút'],
  [86_400, '1 ngày'],
  ['90061', '1 ngày 1 giờ'],
])('formats %j seconds as "%s"', (seconds, text) => {
  expect(formatStudyTime(i18n.t, seconds)).toBe(text)
})
