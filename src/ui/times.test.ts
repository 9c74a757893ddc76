import { expect, test } from 'vitest'
import { timeText } from './times'

test('a time is written, and a missing or unreadable one leaves its place empty', () => {
  const year = (date: Date) => String(date.getUTCFullYear())
  expect(
    [null, undefined, '', 'soon', '2026-03-09T08:05:00Z'].map((at) => timeText(at, year)),
  ).toEqual(['', '', '', '', '2026'])
})
