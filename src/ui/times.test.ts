/*
 * Checks the formatter that `createTimeFormatter` builds for missing, invalid and date-only input.
 */
import { expect, test, vi } from 'vitest'
import { createTimeFormatter } from './times'

test('formats a time, and returns the fallback for a missing or invalid one', () => {
  const year = createTimeFormatter((date) => String(date.getUTCFullYear()), 'none')
  const times = [null, undefined, '', 'soon', '2026-03-09T08:05:00Z']
  expect(times.map(year)).toEqual(['none', 'none', 'none', 'none', '2026'])
})

test('shows a date without a time as the same day in time zones west of UTC', () => {
  vi.stubEnv('TZ', 'America/New_York')
  const day = createTimeFormatter((date) => date.toLocaleDateString('vi-VN'), '')
  // 02:00 in UTC is 21:00 on the day before in New York, five hours behind in December, hence the
  // 23rd.
  expect(['2026-12-24', '2026-12-24T02:00:00Z'].map(day)).toEqual(['24/12/2026', '23/12/2026'])
  vi.unstubAllEnvs()
})
