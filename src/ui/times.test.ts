import { expect, test } from 'vitest'
import { timeFormat } from './times'

test('a time is written, and a missing or unreadable one has a word of its own', () => {
  const year = timeFormat((date) => String(date.getUTCFullYear()), 'none')
  const times = [null, undefined, '', 'soon', '2026-03-09T08:05:00Z']
  expect(times.map(year)).toEqual(['none', 'none', 'none', 'none', '2026'])
})
